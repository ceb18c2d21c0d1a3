import { chineseDate, today } from '../office/time'
import { birthdays, ethnicGroups } from './people'

const education = [
  { xlcc: '本科', xl: '一本', zy: '工商管理', byxx: '浙江工商大学', sftz: '是' },
  { xlcc: '研究生', xl: '研究生', zy: '金融学', byxx: '上海财经大学', sftz: '是' },
  { xlcc: '本科', xl: '二本', zy: '会计学', byxx: '杭州电子科技大学', sftz: '是' },
  { xlcc: '专科', xl: '大专', zy: '市场营销', byxx: '宁波职业技术学院', sftz: '否' },
] as const

/** The personal details of an employee, made up from his place in the list of employees. */
export function detailsOf(dlm: string, xb: '男' | '女', index: number) {
  const born = new Date()
  born.setDate(born.getDate() + (birthdays[dlm] ?? 30 + 7 * index))
  // Leap years only, so that 29 February exists in each.
  born.setFullYear(1972 + 4 * (index % 8))
  const csrq = chineseDate(born)
  const digits = String(1001 + index)
  return {
    csrq,
    zssr: csrq.slice(5),
    mz: ethnicGroups[dlm] ?? '汉族',
    hf: index % 3 ? '是' : '否',
    sg: String((xb === '男' ? 170 : 158) + (index % 12)),
    tz: String((xb === '男' ? 65 : 50) + (index % 10)),
    hkszd: '浙江省杭州市西湖区',
    xjzd: `杭州市西湖区文三路${100 + index}号`,
    sfzh: `330106${today(born).replaceAll('-', '')}000X`,
    sjh: `1380000${digits}`,
    yjlxr: '家属',
    yjdh: `1390000${digits}`,
    bgrj: index % 4 ? '熟练' : '一般',
    ...education[index % education.length],
  } as const
}

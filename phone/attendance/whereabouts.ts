import { onScopeDispose, shallowReactive } from 'vue'
import type { Place, Point } from '../../wire/attendance/places'
import { callQuietly } from '../app/backend'
import { toast } from '../platform/feedback'
import { locate, type NoPosition } from '../platform/position'

const reasons: Record<NoPosition, string> = {
  insecure: '浏览器只向 HTTPS 网址提供位置，请联系管理员启用 HTTPS。',
  denied: '未获得定位权限，请在浏览器或手机设置中允许获取位置。',
  unavailable: '暂时无法定位，请打开手机的定位服务后重试。',
}

/** Where the phone is, once `find` has asked it, or why that isn't known. While it is asked, neither is. */
export function whereabouts() {
  let latest: Promise<unknown> | undefined
  const state = shallowReactive({ point: undefined as Point | undefined, reason: '', find, giveUp })

  async function find() {
    Object.assign(state, { point: undefined, reason: '' })
    const question = (latest = locate())
    const found = await question
    if (question !== latest) return
    if (typeof found !== 'string') return void (state.point = found)
    state.reason = reasons[found]
    toast('请检查位置信息状态！', 3000)
  }

  /** A position that is still on its way is no longer wanted. */
  function giveUp() {
    latest = undefined
  }

  onScopeDispose(giveUp)
  return state
}

export const pointText = ({ jd, wd }: Point) => `经度:${jd}，纬度:${wd}`

/** What is at a point, as far as the office can find out. Its coordinates stand for an address that it can't. */
export async function placeAt(point: Point): Promise<Place> {
  const { body: found = {} } = await callQuietly('rs/kqqdx', 'getaddress', point)
  if (found.message) toast(found.message)
  return { ...point, mc: found.mc ?? '', dz: found.dz || pointText(point) }
}

// Runs on the phone, as part of the app.

import { type Given, goBack, openEntry, type RouteName } from '../phone/pages'
import { routes } from '../phone/pages/routes'

/**
 * Routes whose arguments may be left out become never and vanish from the union. One whose Given
 * is [{ id: string }] stays, one with [] or an optional argument goes. As given must have a key
 * for each that stays, a new screen with a required argument fails the type check until it gets
 * one here.
 */
type Demanding = { [R in RouteName]: [] extends Given<R> ? never : R }[RouteName]

/**
 * Stands in for the callbacks that some screens require. A visit only opens and closes them, so
 * nothing depends on a call.
 */
const ignore = () => {}
const company = { mc: '集团总部', id: '102' }
const department = { mc: '总裁办', id: '103' }
const column = { mc: '系统：部门管理', id: '8101' }
const folder = { ssggid: '1', ssggmc: '合同文件' }
/**
 * The same key and name as in folder, under the field names that other screens take.
 */
const granted = { mc: '合同文件', id: '1' }
/**
 * Without as const, '全部' would widen to string and no longer fit a field that allows only fixed
 * choices.
 */
const everybody = { xm: '', xb: '全部', bm: '', sjh: '', gw: '', xlcc: '全部', zs: '', zy: '' } as const
/** A cost record with documents. The test fills it in, since the sample's months follow the clock. */
export const cost = { ggid: '', riqi: '' }

/** What the screens are given that can't be opened without. `fj` is a picture of user 1017 for his leave. */
const given = (fj: string): { [R in Demanding]: Given<R>[0] } & { [R in RouteName]?: Given<R>[0] } => ({
  'pages/cx/rs-bmyg': { index: everybody },
  'pages/cx/rs-clcx7': { lx: '1' },
  'pages/cx/rs-zgyg': { index: everybody },
  'pages/cx/wd-wdcxdsfxx': { index: {} },
  'pages/cx/wd-wdcxfyxx': { index: {} },
  'pages/cx/wd-wdcxjbxx': { index: {} },
  'pages/cx/wd-wdcxzhxx': { index: {} },
  'pages/gr/cw-bxsq-xzspr': { yhm: '0' },
  'pages/gr/cw-bxsx': { pc: '' },
  'pages/gr/cw-bxsxcx': { pc: '' },
  'pages/cx/rs-kqcx': { yhm: '1023', xm: '王芳' },
  'pages/gr/imageShowduo': { id: '1' },
  'pages/gr/imageShowduof': { mlstr: 'qjfj', yhm: '1017', fj },
  'pages/gr/imageShowduoyhm': { id: '1', yhm: '1023' },
  'pages/gr/imageShowone': { id: '1' },
  'pages/gr/imageShowonef': { mlstr: 'qjfj', yhm: '1017', fj },
  'pages/gr/imageShowoneyhm': { id: '1', yhm: '1023' },
  'pages/gr/rs-cgsx': { pc: '' },
  'pages/gr/rs-cgsxcx': { pc: '' },
  'pages/gr/rs-kqqd-wqdk': { lx: 'sw' },
  'pages/gr/rs-qjsqscfj': { id: '1', fj },
  'pages/gr/scfj': { mlstr: 'qjfj', fj, onChange: ignore },
  'pages/gr/scfjyy': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/gr/wbwy': { wjdz: 'yhxy.html' },
  'pages/sp/rs-ygsp-grxx': { yhm: '1024' },
  'pages/xt/qyygck': { yhm: '1023' },
  'pages/xt/qyygckbm': { yhm: '1023' },
  'pages/xt/bmgl': company,
  'pages/xt/bmglx': company,
  'pages/xt/bmglx.1': company,
  'pages/xt/bmglx.2': company,
  'pages/xt/bmglx.3': company,
  'pages/xt/bmglx.4': company,
  'pages/xt/bmglx.5': company,
  'pages/xt/bmglx.6': company,
  'pages/xt/bmglx.7': company,
  'pages/xt/bmglx.8': company,
  'pages/xt/bmgwgl': department,
  'pages/xt/bmgwglzz': department,
  'pages/xt/gsjh-qx-yg': { bmid: company.id, bmmc: '沐禾投资管理有限公司', lx: '1', onSaved: ignore },
  'pages/xt/lmfp-yh': column,
  'pages/xt/lmqx-yh': column,
  'pages/xt/qyygbmtz': { yhm: '1029', ygxm: '黄晓磊' },
  'pages/xt/qyyggwsz': { yhm: '1029', ygxm: '黄晓磊' },
  'pages/xt/qyygqx-lm': { yhm: '1023', xm: '王芳' },
  'pages/xt/zgbm': { yhm: '1004', xm: '郭岩' },
  'pages/xt/zgld': { lx: 'qj', lxmc: '请假' },
  'pages/xt/zzjg': company,
  'pages/yy/cw-bxcnxg': { pc: '', about: '' },
  'pages/yy/cw-bxsxcx': { pc: '' },
  'pages/yy/cw-cbgl-fjxg': { ...cost, mc: '杭州分公司' },
  'pages/yy/cw-cbgl-tjfgs': { riqi: '2026-03' },
  'pages/yy/gw-gwglckcx': { hdbh: '0' },
  'pages/yy/gw-gwgldl-ckyh': { hdbh: '0' },
  'pages/yy/gw-gwqx-bmyh': { id: '0', mc: '差旅费管理办法' },
  'pages/yy/imageShowduo': cost,
  'pages/yy/imageShowone': cost,
  'pages/yy/rs-wjgl-ckcx': { wjid: '1' },
  'pages/yy/rs-wjgl-fj': folder,
  'pages/yy/rs-wjgl-fjtj': folder,
  'pages/yy/rs-wjqx-yh': granted,
  'pages/yy/scfj': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/yy/scfjdan': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/yy/scfjdancbfk': {
    mlstr: 'cbfkfj',
    riqi: '1017',
    fj: '',
    ggid: '1',
    mc: '2026-3-杭州分公司',
    account: { zh: '6222', khh: '工商银行', skrxm: '沐禾' },
    onPaid: ignore,
    onRefused: ignore,
  },
  'pages/yy/scfjyy': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/yy/wd-wdqx-yh': { mc: '沐禾稳健一号', id: '1' },
  'pages/yy/wbwy': { wjdz: 'data:,text', wjmc: '说明.txt' },
  'pages/yy/wd-wjgl-ckcx': { wjid: '1' },
  'pages/yy/wd-wjgl-fj': folder,
  'pages/yy/wd-wjgl-fjsq': folder,
  'pages/yy/wd-wjgl-fjtj': folder,
  'pages/yy/wd-wjgl2j': folder,
  'pages/yy/wd-wjqx-yh': granted,
  'pages/yy/wd-wjqx2j-yh': granted,
  'pages/yy/wd-wjqx3j-yh': granted,
  'pages/yy/wd-wjck2j': folder,
  'pages/yy/wd-wjck2jsq': folder,
  'pages/yy/wd-wjqx2j': folder,
  'pages/yy/wd-wjqx3j': folder,
  'pages/yy/wd-tzzxx': { cpid: '5' },
  'pages/yy/tz-khtzgldl-ckyh': { hdbh: '0' },
  'pages/yy/tz-tzglckcx': { hdbh: '0' },
  'pages/yy/tz-tzgldl-ckyh': { hdbh: '0' },
})

/**
 * Taken from the table of routes, so a new screen is visited without being listed here. The cast
 * is needed because Object.keys returns plain strings.
 */
export const all = Object.keys(routes) as RouteName[]

/** Opens a screen, waits until it has all that it asks for, and closes it. */
export async function visit(route: RouteName, fj: string) {
  // The screen's code is fetched before it opens, so the short wait below is spent on its requests
  // and not on loading it.
  await routes[route].load()
  // given is called anew for each visit, so the entries that copy cost get the values the test has
  // put in by then. Routes without an entry yield undefined and open with no argument.
  openEntry(route, (given(fj) as Partial<Record<RouteName, object>>)[route])
  // Ends after three pauses in a row with nothing outstanding, about 15 ms at least. The count is
  // looked at after each pause, and an open request sets it back to 0. So a screen that asks again
  // once it has its first answer is waited for too. A request that never settles keeps the loop
  // going.
  for (let idle = 0; idle < 3; idle = asked ? 0 : idle + 1) await new Promise((resolve) => setTimeout(resolve, 5))
  goBack()
}

/** Requests that are not answered yet */
let asked = 0
/**
 * Keeps the browser's own fetch under the same name within this module. Without it the call below
 * would reach the replacement and call itself without end.
 */
const { fetch } = globalThis
// Replaced as soon as the module is imported, for the whole page. Code that took a reference to
// fetch earlier isn't counted.
globalThis.fetch = (...request) => {
  asked++
  // Counts down on failure as well as success, or one failed request would keep visit waiting
  // forever. The caller still gets the response or the error unchanged.
  return fetch(...request).finally(() => asked--)
}

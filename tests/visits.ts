// Runs on the phone, as part of the app.

import { type Given, goBack, openEntry, type RouteName } from '../phone/pages'
import { routes } from '../phone/pages/routes'

type Demanding = { [R in RouteName]: [] extends Given<R> ? never : R }[RouteName]

const ignore = () => {}

/** What the screens are given that can't be opened without. `fj` is a picture of user 1017 for his leave. */
const given = (fj: string): { [R in Demanding]: Given<R>[0] } => ({
  'pages/gr/imageShowduo': { id: '1' },
  'pages/gr/imageShowduof': { mlstr: 'qjfj', yhm: '1017', fj },
  'pages/gr/imageShowduoyhm': { id: '1', yhm: '1023' },
  'pages/gr/imageShowone': { id: '1' },
  'pages/gr/imageShowonef': { mlstr: 'qjfj', yhm: '1017', fj },
  'pages/gr/imageShowoneyhm': { id: '1', yhm: '1023' },
  'pages/gr/rs-qjsqscfj': { id: '1', fj },
  'pages/gr/scfj': { mlstr: 'qjfj', fj, onChange: ignore },
  'pages/gr/scfjyy': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/gr/wbwy': { wjdz: 'yhxy.html' },
  'pages/xt/qyygck': { yhm: '1023' },
  'pages/xt/qyygckbm': { yhm: '1023' },
  'pages/yy/cw-cbgl-fjxg': { ggid: '1', mc: '办公费', riqi: '2026-03' },
  'pages/yy/imageShowduo': { ggid: '1', riqi: '2026-03' },
  'pages/yy/imageShowone': { ggid: '1', riqi: '2026-03' },
  'pages/yy/scfj': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/yy/scfjdan': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/yy/scfjdancbfk': { mlstr: 'cbfkfj', riqi: '1017', fj: '', ggid: '1', onChange: ignore, onPaid: ignore },
  'pages/yy/scfjyy': { mlstr: 'bxfj', riqi: '1017', fj: '', onChange: ignore },
  'pages/yy/wbwy': { wjdz: 'about:blank' },
})

export const built = (Object.keys(routes) as RouteName[]).filter((route) => routes[route])

/** Opens a screen, waits until it has all that it asks for, and closes it. */
export async function visit(route: RouteName, fj: string) {
  await routes[route]!.load()
  openEntry(route, (given(fj) as Partial<Record<RouteName, object>>)[route])
  for (let idle = 0; idle < 3; idle = asked ? 0 : idle + 1) await new Promise((resolve) => setTimeout(resolve, 5))
  goBack()
}

/** Requests that are not answered yet */
let asked = 0
const { fetch } = globalThis
globalThis.fetch = (...request) => {
  asked++
  return fetch(...request).finally(() => asked--)
}

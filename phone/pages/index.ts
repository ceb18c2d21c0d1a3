import { Loading } from 'vant'
import { type Component, defineAsyncComponent, defineComponent } from 'vue'
import type { Tab } from '../../wire/office/entries'
import { shield, toast } from '../platform/feedback'
import { closeThisPage, type PageKind, pushPage, restartWith, showTab } from '../platform/pages'
import { type Route, routes } from './routes'

export { goBack, onShownAgain } from '../platform/pages'

type Routes = typeof routes
export type RouteName = keyof Routes

type PropsOf<C> = C extends new (...args: never[]) => { $props: infer P } ? P : never
type FixedBy<R> = R extends { props: infer P } ? keyof P : never
type Screen<R> = R extends { load: () => Promise<{ default: infer C }> } ? Omit<PropsOf<C>, FixedBy<R>> : object

/** What a screen takes: its props, and listeners for what it hands back. Nothing when it needs nothing. */
export type Given<R extends RouteName> =
  object extends Screen<Routes[R]> ? [given?: Screen<Routes[R]>] : [given: Screen<Routes[R]>]

/**
 * Opens a screen on top of this one. The screen's props are what it is given; what it hands back arrives at
 * the listeners: `openPage('pages/gr/scfj', { mlstr: 'qjfj', fj: form.bjfj, onChange: (fj) => (form.bjfj = fj) })`.
 */
export function openPage<R extends RouteName>(route: R, ...[given]: Given<R>) {
  openEntry(route, given)
}

/** Opens a screen whose route is known only as data, as that of a tab home's entry. */
export function openEntry(route: string, query: object = {}) {
  pushPage(route, kindOf(route), query)
  shield()
}

/** Replaces every open screen with one. */
export function restartAt(route: RouteName) {
  restartWith(route, kindOf(route), {})
}

/** Loads a screen's code before it is wanted. */
export function preload(route: RouteName) {
  setTimeout(() => routes[route].load().catch(() => {}), 500)
}

export function chooseTab(tab: Tab) {
  const route = `pages/${tab}/${tab}`
  showTab(route, kindOf(route))
}

const kinds = new Map<string, PageKind>()

function kindOf(name: string): PageKind {
  let kind = kinds.get(name)
  if (!kind) {
    const { load, closesTo, ...look } = (routes as Record<string, Route>)[name]
    const close = closesTo && (() => chooseTab(closesTo))
    kinds.set(name, (kind = { ...look, close, component: loaded(load) }))
  }
  return kind
}

function loaded(load: Route['load']): Component {
  const loader = async () => (await load()).default
  return defineAsyncComponent({ loader, loadingComponent: Loading, errorComponent: Missing })
}

/** Stands in for a screen whose code can't be had, and closes it. */
const Missing = defineComponent(() => {
  toast('远程服务器连接失败！', 3000)
  closeThisPage()
  return () => null
})

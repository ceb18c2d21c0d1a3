import { type Component, computed, inject, type InjectionKey, type Ref, shallowReactive, shallowRef, watch } from 'vue'

/**
 * Pages and their stack: one bottom page (or one of the tab homes), and the pages opened above it. Every
 * page on the stack keeps its state; only the top one shows. The browser's history follows the stack, so
 * that the phone's back key closes what is open above a page, then the page.
 */
export interface PageKind {
  title?: string
  /** The page draws its own title bar, or none. */
  ownBar?: boolean
  /** Given to the page at every opening */
  props?: object
  component: Component
}

export interface Page {
  id: number
  route: string
  kind: PageKind
  props: object
  title: Ref<string>
}

/** The tab homes that have been opened, or the one page that stands at the bottom instead. */
const bottom = shallowReactive<Page[]>([])
const shownBottom = shallowRef<Page>()
const above = shallowReactive<Page[]>([])

export const pages = computed(() => [...bottom, ...above])
export const topPage = computed(() => above.at(-1) ?? shownBottom.value)
/** The page at the bottom while nothing is above it, when a tab bar has its place. */
export const tabShown = computed(() => (above.length ? undefined : shownBottom.value?.route))

let nextId = 1

function create(route: string, kind: PageKind, props: object): Page {
  return { id: nextId++, route, kind, props: { ...kind.props, ...props }, title: shallowRef(kind.title ?? '') }
}

export function pushPage(route: string, kind: PageKind, props: object) {
  above.push(create(route, kind, props))
  history.pushState({ depth: above.length }, '')
}

/** Closes the top page. At the bottom there is nothing to go back to. */
export function goBack() {
  if (above.length) closeTo(above.length - 1)
}

/** Replaces every page with one. */
export function restartWith(route: string, kind: PageKind, props: object) {
  closeTo(0)
  const page = create(route, kind, props)
  bottom.splice(0, bottom.length, page)
  shownBottom.value = page
}

/** Shows a tab home, made when it is first chosen. Pages above the tabs close. */
export function showTab(route: string, kind: PageKind) {
  closeTo(0)
  let page = bottom.find((tab) => tab.route === route)
  if (!page) bottom.push((page = create(route, kind, {})))
  shownBottom.value = page
}

function closeTo(depth: number) {
  const closed = above.length - depth
  if (!closed) return
  above.splice(depth)
  history.go(-closed)
}

/** What the back key closes before it closes the page, topmost last. */
const overPage: (() => void)[] = []

/** Lets the back key call `close` instead of leaving the page, until the returned function is called. */
export function holdBack(close: () => void): () => void {
  overPage.push(close)
  return () => {
    const place = overPage.lastIndexOf(close)
    if (place >= 0) overPage.splice(place, 1)
  }
}

/** The same for as long as something over the page is open. */
export function closesOnBack(open: () => boolean, close: () => void) {
  watch(open, (now, _, onCleanup) => now && onCleanup(holdBack(close)), { immediate: true })
}

export function followHistory() {
  history.replaceState({ depth: 0 }, '')
  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const target: number = state?.depth ?? 0
    const depth = above.length
    if (target === depth) return
    if (target < depth && !overPage.length) {
      above.splice(target)
      return
    }
    // Something over the page took the key, or the pages ahead are gone: stay where the stack is.
    if (target < depth) overPage.at(-1)!()
    history.go(depth - target)
  })
}

export const currentPage: InjectionKey<Page> = Symbol('page')

/** Runs each time the page shows again: a page above it closed, or its tab was chosen again. */
export function onShownAgain(run: () => void) {
  const page = inject(currentPage)!
  watch(
    () => topPage.value === page,
    (shown) => shown && run(),
  )
}

/** Gives the page another title than its route has. */
export function setTitle(title: string) {
  inject(currentPage)!.title.value = title
}

import { type Component, computed, inject, type InjectionKey, shallowReactive, shallowRef, watch } from 'vue'

/**
 * Pages and their stack: one bottom page (or one of the tab homes), and the pages opened above it. Every
 * page on the stack keeps its state; only the top one shows. The browser's history follows the stack, so
 * that the phone's back key closes what is open over a page, then the page.
 */
export interface PageKind {
  title?: string
  /** The page draws its own title bar, or none. */
  ownBar?: boolean
  /** What the close button of the title bar does; there is none without it. */
  close?: () => void
  /** Given to the page at every opening */
  props?: object
  component: Component
}

export interface Page {
  id: number
  route: string
  kind: PageKind
  props: object
}

/** The tab homes that have been opened, or the one page that stands at the bottom instead. */
const bottom = shallowReactive<Page[]>([])
const shownBottom = shallowRef<Page>()
const above = shallowReactive<Page[]>([])

export const pages = computed(() => [...bottom, ...above])
export const topPage = computed(() => above.at(-1) ?? shownBottom.value)
/** The page at the bottom while nothing is above it, when a tab bar has its place. */
export const tabShown = computed(() => (above.length ? undefined : shownBottom.value?.route))

/** Counts the choices of a tab, so that choosing the one that shows already is noticed as well. */
const tabChoices = shallowRef(0)

let nextId = 1

function create(route: string, kind: PageKind, props: object): Page {
  return { id: nextId++, route, kind, props: { ...kind.props, ...props } }
}

export function pushPage(route: string, kind: PageKind, props: object) {
  above.push(create(route, kind, props))
}

/** Closes the top page. At the bottom there is nothing to go back to. */
export function goBack() {
  above.pop()
}

/** Replaces every page with one. */
export function restartWith(route: string, kind: PageKind, props: object) {
  above.splice(0)
  const page = create(route, kind, props)
  bottom.splice(0, bottom.length, page)
  shownBottom.value = page
}

/** Shows a tab home, made when it is first chosen. Pages above the tabs close. */
export function showTab(route: string, kind: PageKind) {
  above.splice(0)
  let page = bottom.find((tab) => tab.route === route)
  if (!page) bottom.push((page = create(route, kind, {})))
  shownBottom.value = page
  tabChoices.value++
}

/** While the screen is covered, the back key closes nothing, as a touch does nothing. */
export const covered = shallowRef(false)

/** What the back key closes before it closes the page over which it is open, topmost last. */
const overPages = shallowReactive<{ page?: Page; close: () => void }[]>([])

/** Lets the back key call `close` instead of leaving the page, until the returned function is called. */
export function holdBack(close: () => void): () => void {
  const held = { page: topPage.value, close }
  overPages.push(held)
  return () => remove(held)
}

function remove(held: { close: () => void }) {
  const place = overPages.indexOf(held)
  if (place >= 0) overPages.splice(place, 1)
}

/** The same for as long as something over the page is open. */
export function closesOnBack(open: () => boolean, close: () => void) {
  watch(open, (now, _, onCleanup) => now && onCleanup(holdBack(close)), { immediate: true })
}

/** Closes what is open over the top page, or else that page. */
export function closeTopmost() {
  const overTop = overPages.findLast(({ page }) => page === topPage.value)
  // At the bottom there may still be a dialog that outlived the page under it.
  const held = overTop ?? (above.length ? undefined : overPages.at(-1))
  if (!held) return goBack()
  remove(held)
  held.close()
}

/**
 * Keeps one entry in the browser's history for everything that the back key can close. A way back through the
 * history takes the browser a moment: what opens or closes meanwhile is made up for at its end.
 */
export function followHistory() {
  const open = computed(() => above.length + overPages.length)
  const entries = (): number => history.state?.open ?? 0
  let onTheWay = false

  function follow() {
    if (onTheWay) return
    const surplus = entries() - open.value
    onTheWay = surplus > 0
    if (onTheWay) history.go(-surplus)
    else while (entries() < open.value) history.pushState({ open: entries() + 1 }, '')
  }

  addEventListener('popstate', () => {
    if (onTheWay) onTheWay = false
    else if (!covered.value) while (open.value > entries()) closeTopmost()
    follow()
  })
  // A page that was loaded anew still has its entries, and nothing open.
  watch(open, follow, { immediate: true })
}

export const currentPage: InjectionKey<Page> = Symbol('page')

/** Runs each time the page shows again: a page above it closed, or its tab was chosen, even if it showed already. */
export function onShownAgain(run: () => void) {
  const page = inject(currentPage)!
  watch(
    () => topPage.value === page && `shown ${tabChoices.value}`,
    (shown) => shown && run(),
  )
}

/** Closes the page that says so, wherever it stands. One at the bottom stays. */
export function closeThisPage() {
  const place = above.indexOf(inject(currentPage)!)
  if (place >= 0) above.splice(place, 1)
}

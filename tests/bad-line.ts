import type { Page, Route } from 'playwright-core'
import { openOffice } from './office'
import { openPhone } from './phone'

/** A phone on a bad line, in an office of its own. */
export async function phoneOnBadLine(dlm: string) {
  const place = await openOffice()
  const { page, signIn } = await openPhone(place.address, { provoked: /Failed to load resource/ })
  await signIn(dlm)
  await page.getByRole('heading', { name: '我的' }).waitFor()
  return { ...place, page }
}

/** Lets something happen to the requests of some operations, until the returned function is called. */
export async function trouble(page: Page, czbz: RegExp, happen: (route: Route) => unknown) {
  let lasts = true
  await page.route('**/App_ashx/**', (route) =>
    lasts && czbz.test(route.request().postData() ?? '') ? happen(route) : route.fallback(),
  )
  return () => (lasts = false)
}

/** The office does the work, and the phone never hears of it. */
export const loseAnswer = async (route: Route) => {
  await route.fetch()
  await route.abort()
}

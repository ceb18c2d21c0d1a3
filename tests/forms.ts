import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { shown } from './hands'

/** What a row of a form comes to show: `await valueOf(page, '报销金额').toBe('35')`. */
export const valueOf = (page: Page, label: string) =>
  expect.poll(() => shown(page).getByLabel(label).inputValue(), { timeout: 15_000 })

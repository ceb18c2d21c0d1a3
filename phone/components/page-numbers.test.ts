/*
 * Checks `pageNumbers` near both ends and in the middle, with page counts below, at and above
 * five.
 */
import { expect, test } from 'vitest'
import { pageNumbers } from './page-numbers'

test.each([
  { pages: 0, chosen: [1], shown: [] },
  { pages: 3, chosen: [1, 2, 3], shown: [1, 2, 3] },
  { pages: 5, chosen: [1, 2, 3, 4, 5], shown: [1, 2, 3, 4, 5] },
  { pages: 6, chosen: [1, 2, 3], shown: [1, 2, 3, 4, 5] },
  { pages: 6, chosen: [4, 5, 6], shown: [2, 3, 4, 5, 6] },
  { pages: 8, chosen: [1, 2, 3], shown: [1, 2, 3, 4, 5] },
  { pages: 8, chosen: [4], shown: [2, 3, 4, 5, 6] },
  { pages: 8, chosen: [5], shown: [3, 4, 5, 6, 7] },
  { pages: 8, chosen: [6, 7, 8], shown: [4, 5, 6, 7, 8] },
])('of $pages pages, choosing any of $chosen shows $shown', ({ pages, chosen, shown }) => {
  // One row covers every page that shares a window: of 8 pages, 1, 2 and 3 all start at 1.
  for (const page of chosen) expect(pageNumbers(page, pages)).toEqual(shown)
})

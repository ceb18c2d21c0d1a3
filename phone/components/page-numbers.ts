const most = 5

/** The numbers a pager offers: five at most, the chosen page in their middle unless an end is near. */
export function pageNumbers(chosen: number, pageCount: number): number[] {
  const first = Math.max(1, Math.min(chosen - 2, pageCount - most + 1))
  return Array.from({ length: Math.min(pageCount, most) }, (_, place) => first + place)
}

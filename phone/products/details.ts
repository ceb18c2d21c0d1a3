import {
  keysOf,
  type ProductField,
  productFields,
  type ProductKey,
  type Section,
  type View,
} from '../../wire/products/fields'

/** The screens that show a product differ in the order of its blocks, and in a few lines. */
export type Layout = View | 'granted'

export type Line = ProductField & { key: ProductKey }

/** The fields of a section, the product's investors, or the link to its folders in the archive */
export type Block = Line[] | 'investors' | 'archive'

const line = (key: ProductKey, label = productFields[key].label): Line => ({ ...productFields[key], key, label })
const name = line('jbxx_cpmc')

export const isShown = ({ shownIn }: ProductField, view: View) => !shownIn || shownIn.includes(view)

/** What the details show of the sections, in groups between which a rule stands. */
export function blocksOf(layout: Layout, sections: readonly Section[]): Block[][] {
  const view = layout === 'granted' ? 'summary' : layout
  const [elements, contract, account] = (['elements', 'contract', 'account'] as const).map((section) =>
    keysOf(section)
      .filter((key) => isShown(productFields[key], view))
      .map((key) => line(key, view === 'query' ? productFields[key].queryLabel : undefined)),
  )
  const given = (section: Section, ...blocks: Block[]) => (sections.includes(section) ? [blocks] : [])

  if (view !== 'summary') {
    const isNamed = view === 'review' && sections.includes('account')
    return [
      ...given('account', [name, ...account]),
      ...given('contract', contract, 'investors'),
      ...given('elements', isNamed ? elements.slice(1) : elements),
    ]
  }
  const [inception, ...accounts] = account
  return [
    ...given('elements', elements),
    ...(layout === 'granted'
      ? given('contract', [name, ...contract], 'archive', 'investors')
      : given('contract', contract, 'investors')),
    ...given('account', [name, inception, line('cpht_qssj', '产品清算日期'), ...accounts]),
    ...(layout === 'summary' ? [['archive' as const]] : []),
  ]
}

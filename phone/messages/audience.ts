import { ref, shallowReactive } from 'vue'
import { type AudienceKind, audiences, type RecipientSelection, staffKey } from '../../wire/messages/audience'
import type { SavedSet } from '../../wire/messages/notices'
import { read } from '../app/backend'
import { login } from '../app/login-state'
import { choice } from '../families/choice'
import { type Addressed, type Group, groups, type Recipient, wholeGroupOf } from './groups'

/** A folding section of the audience form. Its candidates are read when it is first unfolded: they may be thousands. */
function section({ title, placeholder, empty, find }: Group, held?: () => Promise<Recipient[]>) {
  let unfold!: () => void
  const unfolded = new Promise<void>((resolve) => (unfold = resolve))
  const recipients = choice<Recipient>({
    held,
    find: (gjz) => unfolded.then(() => find(gjz)),
    empty,
    keyOf: ({ key }) => key,
    textOf: ({ text }) => text,
  })
  return { title, placeholder, unfold, choice: recipients }
}

export type Section = ReturnType<typeof section>

/** One of the author's sets of employees, which joins the audience while it is `ticked`. */
function savedSet(lx: SavedSet) {
  const members = async () =>
    (await read('xx/tzx', 'gettzyhmmr', { yhm: login.g_yhm, lx })).map(({ ssbm, yhm, xm, bmmc }) => ({
      key: staffKey(ssbm, yhm),
      text: `${xm}--${bmmc}`,
    }))
  return shallowReactive({ ...section({ ...groups.staff, title: `默认${lx}员工` }, members), lx, ticked: false })
}

/** The audience that a form is about to give to a notice or a document. */
export function audienceChoice(kind: AudienceKind, savedSets: readonly SavedSet[] = []) {
  const { wholeGroup } = audiences[kind]
  const sections = audiences[kind].groups.map(([name, field]) => ({ ...section(groups[name]), name, field }))
  const sets = savedSets.map(savedSet)
  const toAll = ref(false)
  /** Titles of the sections that are unfolded */
  const open = ref<string[]>([])

  /** Takes the place of all that was chosen. */
  function fill({ isToAll = false, chosen = [] as Recipient[][] } = {}) {
    toAll.value = isToAll
    sections.forEach(({ choice }, index) => (choice.chosen = chosen[index] ?? []))
    for (const set of sets) set.ticked = false
  }

  /** The audience that a record has, for `fill`: all of it, or the reading fails. */
  async function readFrom(record: Addressed) {
    const [whole, ...chosen] = await Promise.all([
      wholeGroup ? wholeGroupOf(record) : [],
      ...sections.map(({ name }) => groups[name].stored!.chosen(record)),
    ])
    return { isToAll: whole.length > 0, chosen }
  }

  function selection(): RecipientSelection {
    const fields: RecipientSelection = { xzyhstr: '', xzbmstr: '', xzkhyhstr: '', xzkhbmstr: '' }
    if (wholeGroup) fields.xzjtstr = toAll.value ? '1' : ''
    for (const { field, choice } of sections) fields[field] = choice.keys()
    return fields
  }

  /** The fields of the saved sets. Only who joins the audience travels, and once: four whole staffs fit in no form. */
  function setFields() {
    const named = new Set(selection().xzyhstr.split(','))
    const fields: Record<string, string> = {}
    for (const { lx, ticked, choice } of sets) {
      const joining = ticked ? choice.chosen.map(choice.keyOf).filter((key) => !named.has(key)) : []
      for (const key of joining) named.add(key)
      Object.assign(fields, { [`mrxz${lx}`]: String(ticked), [`mrxz${lx}str`]: joining.join() })
    }
    return fields
  }

  return {
    wholeGroup,
    toAll,
    sections,
    sets,
    open,
    fill,
    readFrom,
    selection,
    setFields,
    /** What the user is told while it names nobody */
    fault() {
      const used = [...sections, ...sets.filter(({ ticked }) => ticked)]
      if (!toAll.value && !used.some(({ choice }) => choice.chosen.length)) return '请选择查看人'
    },
    fold: () => void (open.value = []),
  }
}

export type AudienceChoice = ReturnType<typeof audienceChoice>

/** What the user is told where his form names something that the office no longer has */
export const missing = {
  wckr: '所选的查看人或部门已被删除，请重新选择',
  wfj: '有图片已不存在，请重新上传',
  wlb: '所选类别已被删除，请重新选择',
  wspr: '所选审批人已不能审批，请重新选择',
}

import { reactive, ref } from 'vue'
import type { BatchRow } from '../../wire/requests/batch'
import { reading } from '../app/reading'
import { onShownAgain, openPage } from '../pages'
import { toast } from '../platform/feedback'
import { type BatchKindName, batchKinds } from './batch-items'
import type { Action } from './desk'
import { type Refusals, succeeded } from './outcome'
import type { StateList } from './state-list'

/**
 * What the forms of records with items have in common: they file a new record with the items that the user has not
 * sent yet, or send a returned one again with its own.
 */
export function batchForm<Row extends BatchRow>(
  kind: BatchKindName,
  screen: {
    /** The lists of what was sent and of what came back */
    sent: StateList<Row>
    returned: StateList<Row>
    /** Puts a returned record into the form's own fields; without one, empties them. */
    fill: (row?: Row) => void
    remove: (pc: string) => Promise<string>
    refusals: Refusals
  },
) {
  const { title, editor, items: readItems } = batchKinds[kind]
  /** The returned record that the form holds */
  const reopened = ref('')
  const items = reading(() => readItems(reopened.value))

  // Read anew, not handed back: an item whose answer got lost is in the batch all the same.
  let isEditing = false
  onShownAgain(() => {
    if (isEditing) void items.loadAnew()
    isEditing = false
  })

  function edit() {
    isEditing = true
    openPage(editor, { pc: reopened.value })
  }

  function hold(row?: Row) {
    reopened.value = row?.pc ?? ''
    screen.fill(row)
    void items.loadAnew()
  }

  /** Whether there are items to send; if not, the user is told. */
  function hasItems(): boolean {
    if (items.value?.length) return true
    if (items.failed) void items.load()
    toast(items.value ? `请填写${title}` : `${title}尚未加载，请稍后重试`)
    return false
  }

  /** Tells how the sending ended, and makes room for the next record. False when it was refused. */
  function settle(reply: string): boolean {
    const refusals = { wsx: `请填写${title}`, wspr: '审批人已变更，请重新选择', ...screen.refusals }
    if (!succeeded(reply, '已提交审核', refusals)) {
      void items.load()
      return false
    }
    if (reopened.value) screen.returned.lose({ id: reopened.value })
    screen.sent.gain()
    hold()
    return true
  }

  /** What can be done with a returned record; `showForm` brings the form into view. */
  const actions = (showForm: () => void): Action<Row>[] => [
    {
      text: '修改',
      send(row) {
        hold(row)
        showForm()
      },
    },
    {
      text: '删除',
      look: 'danger',
      ask: '确定操作？',
      send({ pc }) {
        if (pc === reopened.value) hold()
        return screen.remove(pc)
      },
      done: '删除成功',
    },
  ]

  const count = () => (items.value ? `${items.value.length}项` : items.failed ? '加载失败' : '加载中...')

  return reactive({ reopened, items, count, edit, hasItems, settle, actions })
}

import { shallowReactive } from 'vue'
import type { ApproverOption } from '../../wire/admin/staff'
import { call } from '../app/backend'

/** Employees ticked in the list of all staff. A search narrows the list, never the ticks. */
export function staffTicks() {
  let everybody: ApproverOption[] = []
  const place = ({ yhm }: ApproverOption) => everybody.findIndex((person) => person.yhm === yhm)

  const staff = shallowReactive({
    searchKey: '',
    /** Unknown until the server has answered */
    shown: undefined as ApproverOption[] | undefined,
    ticked: [] as ApproverOption[],

    async cxxmgjz() {
      const { searchKey } = staff
      staff.shown = await call('xt/ygglx', 'userxmcx', { gjz: searchKey })
      if (!searchKey) everybody = staff.shown
    },

    /** Ticks a person or takes the tick away. The ticked ones stand as in the list of all. */
    toggle(person: ApproverOption) {
      const others = staff.ticked.filter(({ yhm }) => yhm !== person.yhm)
      const wasTicked = others.length < staff.ticked.length
      staff.ticked = wasTicked ? others : [...others, person].sort((a, b) => place(a) - place(b))
    },
  })
  void staff.cxxmgjz()
  return staff
}

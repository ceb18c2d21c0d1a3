import { reactive, readonly } from 'vue'

const nobody = { g_dlyhm: '', g_yhm: '', g_jmyhm: '', g_xm: '', g_yhlx: '' as 'yg' | 'kh' | '' }

const state = reactive({ ...nobody })

/**
 * Who is signed in, kept in memory only: login name `g_dlyhm`, user id `g_yhm` (sent with reads), the key
 * issued by the server `g_jmyhm` (sent with writes), name `g_xm` and user type `g_yhlx`.
 */
export const login = readonly(state)

export function g_login(user: { dlyhm: string; yhm: string; jmyhm: string; xm: string; yhlx: 'yg' | 'kh' }) {
  const { dlyhm, yhm, jmyhm, xm, yhlx } = user
  Object.assign(state, { g_dlyhm: dlyhm, g_yhm: yhm, g_jmyhm: jmyhm, g_xm: xm, g_yhlx: yhlx })
}

export function g_logout() {
  Object.assign(state, nobody)
}

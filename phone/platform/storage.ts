/** The phone's plain settings. A value that was never stored is undefined. */
export const storage = {
  get<T = string>(key: string): T | undefined {
    const value = localStorage.getItem(key)
    return value === null ? undefined : (JSON.parse(value) as T)
  },
  set(key: string, value: unknown) {
    localStorage.setItem(key, JSON.stringify(value))
  },
}

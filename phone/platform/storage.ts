type Settings = Pick<Storage, 'getItem' | 'setItem'>

/** A browser that refuses to keep anything for the app keeps it until the app closes. */
function openSettings(): Settings {
  try {
    return localStorage
  } catch {
    const settings = new Map<string, string>()
    return { getItem: (key) => settings.get(key) ?? null, setItem: (key, value) => void settings.set(key, value) }
  }
}

const settings = openSettings()

/** The phone's plain settings. A value that was never stored is undefined. */
export const storage = {
  get<T = string>(key: string): T | undefined {
    const value = settings.getItem(key)
    return value === null ? undefined : (JSON.parse(value) as T)
  },
  set(key: string, value: unknown) {
    settings.setItem(key, JSON.stringify(value))
  },
}

/** Key-value storage that keeps plain records across runs; absent keys read as undefined. */
const memory = new Map<string, string>()

function area(): Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> {
  try {
    return window.localStorage
  } catch {
    return {
      getItem: key => memory.get(key) ?? null,
      setItem: (key, text) => void memory.set(key, text),
      removeItem: key => void memory.delete(key),
    }
  }
}

export const storage = {
  get<T>(key: string): T | undefined {
    try {
      const text = area().getItem(key)
      return text === null ? undefined : (JSON.parse(text) as T)
    } catch {
      return undefined
    }
  },
  set(key: string, value: unknown) {
    if (value === undefined) return area().removeItem(key)
    try {
      area().setItem(key, JSON.stringify(value))
    } catch (error) {
      console.error('storage set', key, error)
    }
  },
  remove(...keys: string[]) {
    keys.forEach(key => area().removeItem(key))
  },
}

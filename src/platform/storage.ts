type Area = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>

function inMemory(): Area {
  const memory = new Map<string, string>()
  return {
    getItem: key => memory.get(key) ?? null,
    setItem: (key, text) => void memory.set(key, text),
    removeItem: key => void memory.delete(key),
  }
}

/** Key-value storage that keeps plain records; absent keys read as undefined. */
function createStorage(open: () => Area) {
  const memory = inMemory()
  const area = () => {
    try {
      return open()
    } catch {
      return memory
    }
  }
  return {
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
}

/** Lasts across runs, and is the same for all windows. */
export const storage = createStorage(() => window.localStorage)
/** Lasts through a reload of this window, and no other one reads it. */
export const windowStorage = createStorage(() => window.sessionStorage)

/** Another window has changed what is stored. */
export const onOthersChange = (run: () => void) => window.addEventListener('storage', run)

/** Runs while no other window does the like; a window that closes gives way. */
export const alone = <T>(name: string, run: () => Promise<T>): Promise<T> =>
  // only a page that came over a safe line has locks
  'locks' in navigator ? (navigator.locks.request(name, run) as Promise<T>) : run()

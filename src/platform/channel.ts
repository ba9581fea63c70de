/** A typed event: what lies below announces, what lies above listens. */
export interface Channel<T> {
  on(listener: (value: T) => void): () => void
  once(listener: (value: T) => void): () => void
  emit(value: T): void
}

export function createChannel<T = void>(): Channel<T> {
  const listeners = new Set<(value: T) => void>()
  const on = (listener: (value: T) => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
  return {
    on,
    once(listener) {
      const off = on(value => {
        off()
        listener(value)
      })
      return off
    },
    emit: value => [...listeners].forEach(listener => listener(value)),
  }
}

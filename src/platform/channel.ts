import { getCurrentScope, onScopeDispose } from 'vue'

/** A typed event: what lies below announces, what lies above listens. */
export interface Channel<T> {
  /** a component's listener ends with it */
  on(listener: (value: T) => void): () => void
  /** for what is under way, and goes on when the page that began it is closed */
  once(listener: (value: T) => void): () => void
  emit(value: T): void
}

export function createChannel<T = void>(): Channel<T> {
  const listeners = new Set<(value: T) => void>()
  const add = (listener: (value: T) => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
  return {
    on(listener) {
      const off = add(listener)
      if (getCurrentScope()) onScopeDispose(off)
      return off
    },
    once(listener) {
      const off = add(value => {
        off()
        listener(value)
      })
      return off
    },
    emit: value => [...listeners].forEach(listener => listener(value)),
  }
}

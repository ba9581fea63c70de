import { getCurrentScope, onScopeDispose } from 'vue'

/** A typed event: what lies below announces, what lies above listens. A component's listener ends with it. */
export interface Channel<T> {
  on(listener: (value: T) => void): () => void
  once(listener: (value: T) => void): () => void
  emit(value: T): void
}

export function createChannel<T = void>(): Channel<T> {
  const listeners = new Set<(value: T) => void>()
  const on = (listener: (value: T) => void) => {
    listeners.add(listener)
    const off = () => void listeners.delete(listener)
    if (getCurrentScope()) onScopeDispose(off)
    return off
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

import { ref, watch } from 'vue'
import type { Ref } from 'vue'
import { deepClone } from '@/utils'

/** A sheet's copy of its owner's value, taken anew each time the sheet opens. */
export function useDraft<T>(shown: () => boolean, source: () => T): Ref<T> {
  const draft = ref(deepClone(source())) as Ref<T>
  watch(shown, on => {
    if (on) draft.value = deepClone(source())
  })
  return draft
}

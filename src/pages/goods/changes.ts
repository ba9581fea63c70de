import { shallowRef, watch } from 'vue'

const last = shallowRef({ isNew: false })

/** A goods was saved or judged, or may have been: its answer was lost, or only a part of it was refused. */
export const goodsSaved = (isNew = false) => void (last.value = { isNew })

/** Renews a list of goods after a save, wherever the page that has saved is by then. */
export const onGoodsSaved = (renew: (isNew: boolean) => void) => watch(last, ({ isNew }) => renew(isNew))

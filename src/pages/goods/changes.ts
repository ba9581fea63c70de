import { ref, watch } from 'vue'

const saves = ref(0)

/** A goods was saved, or may have been: its answer was lost, or only a part of it was refused. */
export const goodsSaved = () => void saves.value++

/** Renews a list of goods after a save, wherever the page that has saved is by then. */
export const onGoodsSaved = (renew: () => void) => watch(saves, renew)

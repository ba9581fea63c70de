import { createChannel } from './channel'

const shown = createChannel()
const hidden = createChannel()

/** The app comes to the foreground or leaves it; both answer a function that ends the listening. */
export const onAppShow = shown.on
export const onAppHide = hidden.on

export const onResize = (run: () => void) => addEventListener('resize', run)

export const isAppHidden = () => document.hidden

export function watchForeground() {
  document.addEventListener('visibilitychange', () => (document.hidden ? hidden : shown).emit())
}

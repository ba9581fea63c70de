import { onScopeDispose, ref } from 'vue'
import { chatMedia } from '@/components/customer/messages'
import type { ChatRow } from '@/components/customer/messages'
import { createPlayer } from '@/platform/audio'
import { getGlobalStore } from '@/store'

/** Plays one voice message at a time; a tap on the playing one stops it. */
export function useVoice() {
  /** the id of the message that is heard */
  const playing = ref('')
  const player = createPlayer(() => (playing.value = ''))
  onScopeDispose(player.stop)

  function play({ id, body }: ChatRow) {
    player.stop()
    playing.value = playing.value === id ? '' : id
    if (playing.value) player.play(chatMedia(body.voice, getGlobalStore().customerSettings))
  }

  return { playing, play }
}

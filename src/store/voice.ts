import { getVoiceReminder } from '@/api/voice'
import type { ReminderKey } from '@/api/voice'
import { takeBackgroundAudio } from '@/platform/audio'
import { toast } from '@/platform/feedback'
import { isOn } from '@/utils/flags'
import { sessionEnded } from '@/utils/request'
import { state, voiceSetting } from './state'

export const reminderKeys: ReminderKey[] = [
  'orderPay',
  'stockWarning',
  'service',
  'activist',
  'expediting',
  'deliverWaterBucketSubmit',
]

const errorTexts: Record<number, string> = {
  10001: '系统错误',
  10002: '网络错误',
  10003: '文件错误',
  10004: '格式错误',
}

/**
 * The voice reminders: while one is switched on, the clips that are due are fetched every five seconds and played one
 * after the other, and a silent clip between them, so that the player stays alive in the background. The first entry
 * of `bgAudioList` stands for the clip that plays.
 */
function voiceActions() {
  /** a reply for a loop that has ended counts no more */
  let loop = 0
  /** the loop whose last question has no answer yet */
  let asking: number | undefined

  function stopTimer() {
    clearInterval(state.broadcastTimer ?? undefined)
    state.broadcastTimer = null
  }

  function fill() {
    if (!state.bgAudioList.length) state.bgAudioList = [{ url: state.broadcastBlank, name: '通知' }]
  }

  const actions = {
    /** After every change of the settings: starts the loop, goes on with it, or ends it. */
    changeVoiceSwitch() {
      stopTimer()
      const { voiceSetting: setting } = state
      if (!reminderKeys.some(key => isOn(setting[key]))) return actions.bgAudioManagerStop()
      state.bgAudioList = state.bgAudioList.filter(
        ({ client_key }, index) => !index || (client_key && isOn(setting[client_key])),
      )
      fill()
      if (!state.bgAudioManager) actions.createBgAudioManager()
      state.broadcastTimer = setInterval(actions.getVoiceReminder, 5000)
    },

    async getVoiceReminder() {
      const mine = loop
      if (asking === mine) return
      asking = mine
      const reply = await getVoiceReminder(state.voiceSetting)
      if (mine !== loop) return
      asking = undefined
      if (reply.error !== 0) return
      const [first, ...others] = reply.list ?? []
      if (!first) return
      state.bgAudioManager?.play(first)
      state.bgAudioList.push(...others)
    },

    createBgAudioManager() {
      state.bgAudioManager = takeBackgroundAudio({
        onEnded: actions.bgAudioManagerEnd,
        onError: actions.bgAudioManagerError,
        onStop: () => state.bgAudioManager && actions.createBgAudioManager(),
      })
      const [first] = state.bgAudioList
      if (first) state.bgAudioManager.play(first)
    },

    bgAudioManagerEnd() {
      if (!state.bgAudioManager) return
      state.bgAudioList.shift()
      fill()
      state.bgAudioManager.play(state.bgAudioList[0]!)
    },

    bgAudioManagerError({ errCode }: { errCode: number }) {
      toast({ title: errorTexts[errCode] ?? '' })
    },

    /** The clip that plays runs to its end. */
    bgAudioManagerStop() {
      loop++
      stopTimer()
      for (const key of reminderKeys) state.voiceSetting[key] = false
      Object.assign(state, { bgAudioList: [], bgAudioManager: null })
    },

    /** The next person starts with every reminder off. */
    resetVoice() {
      actions.bgAudioManagerStop()
      state.voiceSetting = voiceSetting()
    },
  }
  return actions
}

export const voice = voiceActions()
sessionEnded.on(voice.resetVoice)

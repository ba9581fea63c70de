import { createApp } from 'vue'
import { shell } from '@/platform/shell'
import { storage } from '@/platform/storage'

/** The agreements that a person has seen; a newer version asks again. */
const version = '175'

export const needsConsent = () => !!shell.consent && storage.get('privacyConsent') !== version

/** Shows the agreements before the app starts: nothing is sent until the person agrees. */
export async function askConsent() {
  const { default: PrivacyConsent } = await import('@/components/base/PrivacyConsent.vue')
  await new Promise<void>(agree => {
    const question = createApp(PrivacyConsent, {
      onQuit: () => shell.consent!.quit(),
      onAgree() {
        storage.set('privacyConsent', version)
        question.unmount()
        agree()
      },
    })
    question.mount('#app')
  })
}

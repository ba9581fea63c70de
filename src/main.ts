import { createApp } from 'vue'
import App from './App.vue'
import { onAppShow, watchForeground } from './platform/app'
import { shell } from './platform/shell'
import { getGlobalStore } from './store'
import './styles/index.css'
import { restoreContext } from './utils/context'
import { bluetoothInit } from './utils/methods/bluetooth'
import { askConsent, needsConsent } from './utils/methods/consent'
import { initPush, setBadgeNumber } from './utils/methods/push'
import { checkAppUpdate } from './utils/methods/update'
import { sessionEnded } from './utils/request'

/** Once a run: the platform's settings, the scale's listeners, then a look for a newer version. */
async function launch() {
  if (!location.hash.startsWith('#/pages/index/applyStore')) await getGlobalStore().getSettings()
  bluetoothInit()
  setTimeout(checkAppUpdate, 2000)
}

function show() {
  setBadgeNumber('change')
  if (restoreContext() && !getGlobalStore().isPushOk) void initPush()
}

if (needsConsent()) await askConsent()
shell.push?.enable()
onAppShow(show)
sessionEnded.on(getGlobalStore().resetVoice)
watchForeground()
show()

void launch()
createApp(App).mount('#app')

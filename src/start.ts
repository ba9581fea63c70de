import { createApp } from 'vue'
import App from './App.vue'
import { loadFileList } from './pages'
import { onAppShow, watchForeground } from './platform/app'
import { codeGone } from './platform/code'
import { keepFocus } from './platform/focus'
import { watchFields } from './platform/keyboard'
import { onNetworkChange } from './platform/network'
import { keepOffline } from './platform/offline'
import { replaceMissingPictures } from './platform/pictures'
import { shell } from './platform/shell'
import { onOthersChange } from './platform/storage'
import { readTextSize } from './platform/textSize'
import { keepSize, showPressed } from './platform/touch'
import { getGlobalStore } from './store'
import './styles/index.css'
import { getUserPerms, hasOpenShop, isSignedIn, restoreContext } from './utils/context'
import { showModal } from './utils/feedback'
import { askConsent, needsConsent } from './utils/methods/consent'
import { initPush, setBadgeNumber } from './utils/methods/push'
import { explainStart, followSession, isLeft } from './utils/windows'

/** Once a run: the platform's settings, then a look for a newer version. */
const registering = location.hash.startsWith('#/pages/index/applyStore')
async function launch() {
  if (!registering && hasOpenShop()) void getUserPerms()
  if (!registering) await getGlobalStore().getSettings()
  // a browser has the newest version anyway
  if (shell.platform !== 'web') setTimeout(checkUpdate, 2000)
}
const checkUpdate = () =>
  import('./utils/methods/update').then(({ checkAppUpdate }) => checkAppUpdate()).catch(console.error)

function show() {
  if (isLeft()) return void followSession()
  setBadgeNumber('change')
  // whoever registers a store needs no sign-in, and nothing that asks for one
  if (isSignedIn() && !getGlobalStore().isPushOk && !registering) void initPush()
}

/** The server has changed to another version while this one was in use. */
let asking = false
async function offerRestart() {
  if (asking) return
  asking = true
  const { confirm } = await showModal({
    title: '应用已更新',
    content: '重新打开后即可继续。正在填写的内容不会保留，可先处理完再打开。',
    cancelText: '稍后',
    confirmText: '重新打开',
  })
  asking = false
  if (confirm) location.reload()
}

codeGone.on(offerRestart)
if (needsConsent()) await askConsent()
shell.push?.enable()
restoreContext()
onAppShow(show)
onOthersChange(() => isLeft() && followSession())
// after a start without a connection pages still lack what the settings say, where the pictures are too
onNetworkChange(connected => connected && !registering && getGlobalStore().getSettings())
watchForeground()
replaceMissingPictures()
showPressed()
keepSize()
watchFields()
keepFocus()
readTextSize()
show()

void launch()
createApp(App).mount('#app')
void explainStart()
setTimeout(() => loadFileList().catch(() => {}), 1000)
keepOffline()

import { topPage, usePage } from './pages'
import type { Page } from './pages'
import { shell } from './shell'

/** What a page offers to the phone's own share menu: `path` opens it in the app of whoever receives it. */
export interface SharedPage {
  title: string
  imageUrl: string
  path: string
}

const answers = new WeakMap<Page, () => SharedPage>()

export function onShare(answer: () => SharedPage) {
  answers.set(usePage(), answer)
}

shell.onShareMenu?.(() => topPage.value && answers.get(topPage.value)?.())

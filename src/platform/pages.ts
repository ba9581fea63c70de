import { computed, getCurrentInstance, inject, onScopeDispose, shallowReactive, shallowRef } from 'vue'
import type { Component, InjectionKey } from 'vue'
import { hideLoading, toast } from './feedback'
import { closeTopOverlay } from './overlays'
import { turns } from './turns'

/**
 * The page stack. It is no vue-router, since the pages below the top live on as people left them, and the same page may
 * be open several times. Every page above the first is one entry of the browser's history, whose state holds the stack's
 * addresses: a reload and the forward key rebuild the pages from it. `history.go` answers later, so navigations
 * take their turn. Below the first page lies one empty entry, so that the back key can close an open sheet there too.
 */
export interface PageRow {
  path: string
  route: string
  titleText?: string
  isEntry?: boolean
  isQuit?: boolean
  isTabBar?: boolean
  tabBarIndex?: number
  style?: 'custom'
  backgroundColor?: string
  titleColor?: string
  enablePullDownRefresh?: boolean
  disableScroll?: boolean
}

export type PageQuery = Record<string, string>
type PageEvent = 'show' | 'hide'

export interface Page {
  readonly id: number
  readonly url: string
  readonly row: PageRow
  readonly query: PageQuery
  readonly listeners: Record<PageEvent, Set<() => void>>
  /** absent until the page is on top for the first time */
  component?: Component
  title: string
}

interface SavedPage {
  id: number
  url: string
}

export const pageKey: InjectionKey<Page> = Symbol('page')

const stack = shallowRef<Page[]>([])
/** tab pages stay alive while another tab is open */
const tabs = shallowRef<Page[]>([])

export const topPage = computed(() => stack.value.at(-1))
export const livePages = computed(() => [...new Set([...tabs.value, ...stack.value])].filter(page => page.component))
/** a navigation waits for a page's code */
export const opening = shallowRef(false)

let table: Map<string, PageRow>
let loadCode: (route: string) => Promise<Component>
let entry: string
let nextId = Date.now()

export const currentRoute = () => topPage.value?.row.route ?? ''
export const pageCount = () => stack.value.length

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function parseQuery(text = ''): PageQuery {
  const pairs = text.split('&').filter(Boolean)
  return Object.fromEntries(
    pairs.map(pair => {
      const at = pair.indexOf('=')
      return at < 0 ? [decode(pair), ''] : [decode(pair.slice(0, at)), decode(pair.slice(at + 1))]
    }),
  )
}

function createPage(url: string, id = nextId++): Page | undefined {
  const [path = '', ...rest] = url.split('?')
  const row = table.get(new URL(path, `http://app/${currentRoute()}`).pathname)
  if (!row) return undefined
  const query = rest.join('?')
  return shallowReactive({
    id,
    url: query ? `${row.path}?${query}` : row.path,
    row,
    query: parseQuery(query),
    listeners: { show: new Set(), hide: new Set() } as Page['listeners'],
    title: row.titleText ?? '',
  })
}

const inTurn = turns()

let arrived: (() => void) | undefined
/** How many pages the browser's history has reached; an address typed by hand is one more. */
const reached = () => (history.state as { pages: SavedPage[] } | null)?.pages.length ?? stack.value.length + 1

/**
 * A web page in a frame adds the links that were followed in it to the history: they are passed over. `stop` hears at
 * once where nothing lies further back, or that the browser knows better by now which entries it has kept.
 */
function jump(delta: number, stop: (isEnd: boolean) => void) {
  const { navigation } = window as { navigation?: Navigation }
  const now = navigation?.currentEntry
  if (!now) return history.go(Math.max(delta, 1 - history.length))
  const entry = navigation.entries()[Math.max(0, now.index + delta)]
  if (!entry || entry === now) return stop(true)
  const { committed, finished } = navigation.traverseTo(entry.key)
  committed?.catch(() => stop(false))
  finished?.catch(() => {})
}

/** Goes to where the history holds so many pages, or to its oldest entry: a browser keeps no more than 50 or 100. */
async function travel(wanted: number) {
  for (let tries = 0; reached() !== wanted && tries < 50; tries++) {
    const isFramed = !!document.querySelector('iframe')
    const isEnd = await new Promise<boolean>(resolve => {
      arrived = () => resolve(false)
      jump(wanted - reached(), resolve)
      // a step back within a frame tells nothing, nor does one that the browser has forgotten
      setTimeout(resolve, isFramed ? 400 : 2000, !isFramed)
    })
    if (isEnd) break
  }
  arrived = undefined
}

const address = (page?: Page) => (page ? `#${page.url}` : '#/')
const saved = (pages: Page[]) => ({ pages: pages.map(({ id, url }): SavedPage => ({ id, url })) })

/** Begins the history anew where it stands. */
function write(pages: Page[]) {
  history.replaceState({ pages: [] }, '', address())
  pages.forEach((page, at) => history.pushState(saved(pages.slice(0, at + 1)), '', address(page)))
}

/** Takes the history back to these pages. */
async function rewind(pages: Page[]) {
  await travel(pages.length)
  if (reached() === pages.length) history.replaceState(saved(pages), '', address(pages.at(-1)))
  else write(pages)
}

/** Set while a page's code is on its way: stops waiting for it. */
let giveUp: ((reason?: Error) => void) | undefined

async function codeOf(page: Page): Promise<Component> {
  const given = new Promise<never>((_, reject) => (giveUp = reject))
  const slow = setTimeout(() => (opening.value = true), 200)
  const limit = setTimeout(() => giveUp?.(new Error('timeout')), 20000)
  try {
    return await Promise.race([loadCode(page.row.route), given])
  } catch (error) {
    if (error) toast({ title: '页面加载失败，请检查网络后重试' })
    throw error
  } finally {
    clearTimeout(slow)
    clearTimeout(limit)
    giveUp = undefined
    opening.value = false
  }
}

/** Puts the pages on screen once the top one's code is there; `write` then brings the history into step. */
async function show(pages: Page[], write?: () => Promise<void> | void) {
  const top = pages.at(-1)
  if (!top) return
  top.component ??= await codeOf(top)
  await write?.()
  if (top.row.isTabBar && !tabs.value.includes(top)) tabs.value = [...tabs.value, top]
  stack.value = pages
}

function target(url: string): Page {
  const page = createPage(url)
  if (!page) throw new Error(`page "${url}" is not found`)
  return page
}

/** Whether a page can be shown: its code is there before something is done that leads there. */
export const prepare = (url: string) =>
  inTurn(() => codeOf(target(url))).then(
    () => true,
    () => false,
  )

export function navigateTo(url: string) {
  const from = topPage.value
  return inTurn(async () => {
    const page = target(url)
    if (page.row.isTabBar) throw new Error(`page "${url}" is a tab page`)
    // the second tap of two on one entry
    if (topPage.value !== from && topPage.value?.url === page.url) return
    const pages = [...stack.value, page]
    await show(pages, () => history.pushState(saved(pages), '', address(page)))
  })
}

export const redirectTo = (url: string) =>
  inTurn(async () => {
    const page = target(url)
    const pages = [...stack.value.slice(0, -1), page]
    await show(pages, () => history.replaceState(saved(pages), '', address(page)))
  })

async function showAlone(page: Page, keepTabs: boolean) {
  await show([page], async () => {
    await rewind([page])
    if (!keepTabs) tabs.value = []
  })
}

/** Closes every page and opens this one alone. */
export const reLaunch = (url: string) => inTurn(() => showAlone(target(url), false))

/** Goes to a tab page, alive or new, and closes the pages above the tabs. */
export const switchTab = (url: string) =>
  inTurn(async () => {
    const page = target(url)
    if (!page.row.isTabBar) throw new Error(`page "${url}" is no tab page`)
    await showAlone(tabs.value.find(tab => tab.row === page.row) ?? page, true)
  })

/** Goes back; from a page that is alone on the stack, to the entry page. */
export function navigateBack(count = 1) {
  const from = topPage.value
  return inTurn(async () => {
    // a back key and an answer in the same moment are one step
    if (topPage.value !== from) return
    hideLoading('page')
    const pages = stack.value.slice(0, Math.max(1, stack.value.length - count))
    if (stack.value.length > 1) await show(pages, () => rewind(pages))
    else if (!topPage.value?.row.isEntry) await showAlone(target(entry), false)
    // the back key has ended the wait for a page's code, or its failure has been told
  }).catch((error: unknown) => console.warn('navigation back', error))
}

/** The browser's back and forward keys, or an address typed by hand. A back key that was `used` leaves no page. */
async function follow(used: boolean) {
  const wanted = (history.state as { pages: SavedPage[] } | null)?.pages
  if (!wanted) {
    const page = createPage(location.hash.slice(1)) ?? target(entry)
    const pages = page.row.isTabBar ? [page] : [...stack.value, page]
    return show(pages, () => rewind(pages))
  }
  const back = stack.value.length - wanted.length
  if (back > 0 && (used || closeTopOverlay())) return travel(stack.value.length)
  if (!wanted.length) return leave()
  // an indicator ends with the page that waits
  hideLoading()
  const pages = wanted.flatMap(({ id, url }) => stack.value.find(page => page.id === id) ?? createPage(url, id) ?? [])
  await show(pages).catch(() => travel(stack.value.length))
}

/** The back key on the first page leaves the app; where nothing lies before it, the app stays. */
async function leave() {
  history.back()
  await new Promise(resolve => setTimeout(resolve, 300))
  await travel(stack.value.length)
}

export interface PageSetup {
  rows: PageRow[]
  load: (route: string) => Promise<Component>
  /** opened where the address names no page, in place of the entry page */
  first?: string
}

/** Opens the page of the address, the pages below it after a reload, or the entry page. */
export function startPages({ rows, load, first }: PageSetup): Promise<void> {
  table = new Map(rows.map(row => [row.path, row]))
  loadCode = load
  entry = rows.find(row => row.isEntry)!.path
  window.addEventListener('popstate', () => {
    if (arrived) {
      const done = arrived
      arrived = undefined
      return done()
    }
    const waits = !!(giveUp && topPage.value)
    if (waits) giveUp!()
    void inTurn(() => follow(waits))
  })
  return inTurn(async () => {
    const before = (history.state as { pages?: SavedPage[] } | null)?.pages
    if (before?.length) {
      nextId = Math.max(nextId, ...before.map(page => page.id + 1))
      return show(before.flatMap(({ id, url }) => createPage(url, id) ?? []))
    }
    const page = createPage(location.hash.slice(1).replace(/^\/?$/, first ?? entry)) ?? target(entry)
    await show([page], () => write([page]))
  })
}

/** Starts the app anew on its first page, with nothing of what was open; no navigation follows in this run. */
export function startOver(): Promise<never> {
  giveUp?.()
  return inTurn(async () => {
    await travel(0)
    history.replaceState(null, '', address())
    location.reload()
    return new Promise<never>(() => {})
  })
}

/** The page that the calling component stands on. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage works in the setup of a page and its components')
  return page
}

function pageEvent(name: PageEvent) {
  return (listener: () => void, page = usePage()) => {
    page.listeners[name].add(listener)
    if (getCurrentInstance()) onScopeDispose(() => page.listeners[name].delete(listener))
  }
}

/** The page comes on screen: opened, back from the page above, or its tab chosen. */
export const onPageShow = pageEvent('show')
export const onPageHide = pageEvent('hide')

export function emitPage(page: Page, name: PageEvent) {
  ;[...page.listeners[name]].forEach(listener => listener())
}

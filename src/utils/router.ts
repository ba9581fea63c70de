import { hasInjectionContext, inject } from 'vue'
import { navigateBack, navigateTo, pageKey, redirectTo, reLaunch, switchTab, topPage } from '@/platform/pages'

type Callback = (result?: unknown) => void

export interface NavigationOptions {
  url?: string
  success?: Callback
  fail?: Callback
  complete?: Callback
}

export type Target = string | { path: string; query?: Record<string, unknown> }

const callbacks = ['success', 'fail', 'complete'] as const

/** The address of a target with its query encoded, and the callbacks that its query carried. */
export function navBase(target: Target): NavigationOptions {
  if (typeof target === 'string') return { url: target }
  if (!target || typeof target !== 'object') return {}
  const { path, query = {} } = target
  const options: NavigationOptions = {}
  for (const name of callbacks) {
    if (typeof query[name] !== 'function') continue
    options[name] = query[name] as Callback
    delete query[name]
  }
  const text = Object.entries(query)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value ?? ''))}`)
    .join('&')
  options.url = text ? path + (path.includes('?') ? '&' : '?') + text : path
  return options
}

function go(navigate: (url: string) => Promise<void>) {
  return async (target: Target) => {
    const { url = '', success, fail, complete } = navBase(target)
    try {
      await navigate(url)
      success?.()
    } catch (error) {
      console.warn('navigation', url, error)
      fail?.(error)
    }
    complete?.()
  }
}

const router = {
  back: (count = 1) => navigateBack(count),
  push: go(navigateTo),
  replace: go(redirectTo),
  replaceAll: go(reLaunch),
  switchTab: go(switchTab),
}

/**
 * The ways from a page count only while it is on top: what follows a late answer leads nobody away from elsewhere.
 * `replaceAll` always counts, since no page of another shop may stay. Ask for it in the setup: a callback knows no page.
 * Only a tap may ask where it happens, since its page is the one on top.
 */
export function useRouter(): typeof router {
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  if (!page) return router
  const here =
    <T>(way: (to: T) => Promise<void>) =>
    async (to: T) => {
      if (topPage.value === page) await way(to)
    }
  const { back, push, replace, switchTab } = router
  return { ...router, back: here(back), push: here(push), replace: here(replace), switchTab: here(switchTab) }
}

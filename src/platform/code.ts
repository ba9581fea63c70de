import { createChannel } from './channel'

/**
 * Every `import()` of the built app comes through here with the files that it needs. Browsers remember a failed import
 * for as long as the page lives, so each file is fetched first, and imported when all of them are there: what failed
 * comes with the next try.
 */
const ready = new Map<string, Promise<void>>()

/** The server no longer has this version's files, or one of them doesn't run: only a new start helps. */
export const codeGone = createChannel()

const present = () =>
  [...document.querySelectorAll<HTMLLinkElement & HTMLScriptElement>('script[src], link[href]')].map(
    element => element.src || element.href,
  )

/** Reads a file into the browser's store; one that stops arriving counts as failed. */
async function read(url: string) {
  const stopped = new AbortController()
  let limit: ReturnType<typeof setTimeout> | undefined
  const wait = () => {
    clearTimeout(limit)
    limit = setTimeout(() => stopped.abort(), 15000)
  }
  try {
    wait()
    const { ok, status, headers, body } = await fetch(url, { signal: stopped.signal })
    // a server without the file may answer with the app's first page
    const other = ok && headers.get('content-type')?.startsWith('text/html')
    if (other || status === 404 || status === 410) codeGone.emit()
    else if (ok) {
      const reader = body!.getReader()
      while (!(await reader.read()).done) wait()
      return
    }
    throw new Error(`${url} answered ${status}`)
  } finally {
    clearTimeout(limit)
  }
}

function addStyle(url: string) {
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', crossOrigin: '', href: url })
  return new Promise<void>((resolve, reject) => {
    link.onload = () => resolve()
    link.onerror = () => {
      link.remove()
      reject(new Error(`${url} has not loaded`))
    }
    document.head.append(link)
  })
}

/** Fetches a file once; a style sheet applies from then on. */
export function fetchCode(address: string): Promise<void> {
  const { href } = new URL(address, location.href)
  if (!ready.size) present().forEach(url => ready.set(url, Promise.resolve()))
  let loading = ready.get(href)
  if (!loading) {
    loading = read(href).then(() => (href.endsWith('.css') ? addStyle(href) : undefined))
    ready.set(href, loading)
    loading.catch(() => ready.delete(href))
  }
  return loading
}

export async function loadCode<T>(part: () => Promise<T>, files: string[] = []): Promise<T> {
  await Promise.all(files.map(file => fetchCode(import.meta.env.BASE_URL + file)))
  return part().catch((error: unknown) => {
    codeGone.emit()
    throw error
  })
}

/**
 * Keeps one version's files on the phone, so that the app starts and every page opens without a connection. Nothing
 * else passes through it: the server's replies and pictures are never kept. The build puts `version` and `files` before it.
 */
/* global version, files */
const prefix = 'app '
const name = prefix + version
const page = new URL('./', location.href).pathname
const kept = new Set(files.map(file => page + file))

async function keep(store, file) {
  const address = page + file
  // what the version before had too is on the phone already
  const lasting = file.startsWith('assets/')
  const known = lasting && (await caches.match(address))
  const reply = known || (await fetch(address, { cache: lasting ? 'default' : 'no-cache' }))
  if (!reply.ok || reply.redirected) throw new Error(`${address} answered ${reply.status}`)
  // while the server changes, its first page may be another version's
  const needed = file ? [] : (await reply.clone().text()).match(/assets\/[^"]+/g)
  if (!needed?.every(one => files.includes(one))) throw new Error('another version')
  await store.put(address, reply)
}

/** Without room for everything nothing is kept, and the app goes on as a plain website. */
async function keepAll() {
  const { quota, usage } = (await navigator.storage?.estimate()) ?? {}
  if (quota - usage < 10e6) throw new Error('no room')
  // a version that comes back is the latest again
  if (await caches.match(page, { cacheName: name })) await caches.delete(name)
  const store = await caches.open(name)
  const left = [...files]
  const work = async () => {
    while (left.length) await keep(store, left.shift())
  }
  try {
    await Promise.all([work(), work(), work()])
    // its presence says that the version is complete
    await keep(store, '')
  } catch (error) {
    if (error.name === 'QuotaExceededError') await caches.delete(name)
    throw error
  }
}

const versions = async () => (await caches.keys()).filter(one => one.startsWith(prefix))

/** Pages that are open still need the version before. */
async function forgetOlder() {
  const older = (await versions()).filter(one => one !== name)
  await Promise.all(older.slice(0, -1).map(one => caches.delete(one)))
}

/** A start takes this version; what is open keeps the files it began with, since no two versions share a name. */
async function answer(request, address) {
  const known = await caches.match(address, address === page ? { cacheName: name } : {}).catch(() => undefined)
  return known ?? fetch(request)
}

addEventListener('install', event => event.waitUntil(keepAll().then(() => skipWaiting())))
addEventListener('activate', event => event.waitUntil(forgetOlder()))
addEventListener('fetch', event => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (request.method !== 'GET' || origin !== location.origin) return
  const start = request.mode === 'navigate' && pathname === page
  if (start || kept.has(pathname) || pathname.startsWith(`${page}assets/`)) event.respondWith(answer(request, pathname))
})

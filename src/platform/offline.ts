import { onAppShow } from './app'

/**
 * Once the first page has settled, all code comes onto the phone: the next start and every page need no connection. A
 * browser without that service or without room for it goes on as before. Whoever never closes the app has the next version
 * ready too, once they have come back to it.
 */
export function keepOffline() {
  if (import.meta.env.DEV || !('serviceWorker' in navigator)) return
  const address = `${import.meta.env.BASE_URL}worker.js`
  const keep = async () => {
    await navigator.serviceWorker.register(address)
    onAppShow(async () => {
      const worker = await navigator.serviceWorker.getRegistration()
      await worker?.update().catch(() => {})
    })
  }
  setTimeout(() => keep().catch(error => console.warn('offline', error)), 3000)
}

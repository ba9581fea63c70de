/**
 * Once the first page has settled, all code comes onto the phone: the next start and every page need no connection. A
 * browser without that service or without room for it goes on as before.
 */
export function keepOffline() {
  if (import.meta.env.DEV || !('serviceWorker' in navigator)) return
  const address = `${import.meta.env.BASE_URL}worker.js`
  setTimeout(() => navigator.serviceWorker.register(address).catch(error => console.warn('offline', error)), 3000)
}

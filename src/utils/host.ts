/** The platform's server. The web app is served from the same host; a phone package names it at build time. */
const host = (import.meta.env.VITE_API_HOST || `${location.origin}/`).replace(/\/?$/, '/')
const sockets = host.replace(/^http/, 'ws')

const entry = (base: string, socketBase: string) => ({
  host: base,
  chat: `${socketBase}websocket`,
  live: `${socketBase}websocket_live`,
  livestream: `${socketBase}websocket_livestream`,
})

export const hostList = { production: entry(host, sockets) }

export const baseURL = hostList.production.host

/** Whether an address is on the host that the app itself came from. */
export const isOwnHost = (url: string) => new URL(url, location.href).origin === location.origin

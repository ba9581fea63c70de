import { loadEnv } from 'vite'
import type { Plugin, ProxyOptions, ViteDevServer } from 'vite'
import type * as PlatformModule from './platform.ts'
import type * as ServerModule from './server.ts'
import type { Session } from './sessions.ts'
import type * as SocketModule from './socket.ts'

/** Where a real platform's addresses begin. */
const proxied = ['/api', '/shop', '/utility', '/attachment', '/static/dist', '/h5/static', '/websocket']

/** The demo shop draws its own map and knows its places. */
const demoMap = {
  'import.meta.env.VITE_MAP_TILES': JSON.stringify('/demo/map/{z}/{x}/{y}.svg'),
  'import.meta.env.VITE_MAP_SEARCH': JSON.stringify('/demo/places'),
}

/** Opens the shop as it is at the beginning, for the people who are signed in already. */
async function openShop(server: ViteDevServer, sessions: Iterable<[string, Session]> = []) {
  const { handlePlatform } = (await server.ssrLoadModule('/demo/server.ts')) as typeof ServerModule
  const { createPlatform } = (await server.ssrLoadModule('/demo/platform.ts')) as typeof PlatformModule
  const { serveSockets } = (await server.ssrLoadModule('/demo/socket.ts')) as typeof SocketModule
  const platform = createPlatform('large')
  for (const [id, session] of sessions) platform.sessions.set(id, session)
  return { platform, handlePlatform, close: serveSockets(server.httpServer!, platform) }
}

/** Puts the demo shop behind the development server, or with API_HOST set a real platform. */
export function demoShop(): Plugin {
  let host: string | undefined
  let withPhone = false
  let open: ReturnType<typeof openShop> | undefined
  return {
    name: 'demo-shop',
    config(_, { mode, command }) {
      host = loadEnv(mode, process.cwd(), '').API_HOST
      withPhone = mode === 'demo' || (command === 'serve' && !host)
      if (!host) return withPhone ? { define: demoMap } : undefined
      const target: ProxyOptions = { target: host, changeOrigin: true, ws: true }
      return { server: { proxy: Object.fromEntries(proxied.map(path => [path, target])) } }
    },
    async configureServer(server) {
      // a server that only reads the sources needs no shop
      if (host || !server.httpServer) return
      open = openShop(server)
      await open
      server.middlewares.use((request, response, next) => {
        const answer = async () => {
          const { platform, handlePlatform } = await open!
          const done = await handlePlatform(platform, request, response)
          // whoever waits for a code reads it where the server was started
          for (const { to, text } of platform.outbox.splice(0)) server.config.logger.info(`  ✉ ${to}  ${text}`)
          return done
        }
        answer().then(done => done || next(), next)
      })
    },
    /** What has been changed in the demo shop or in an endpoint holds at once. */
    handleHotUpdate({ file, server }) {
      if (!open || !/\/(demo\/(?!phone)|src\/api\/)/.test(file) || file.endsWith('.test.ts')) return
      const before = open
      open = before.then(async shop => {
        try {
          const next = await openShop(server, shop.platform.sessions)
          shop.close()
          return next
        } catch (error) {
          server.config.logger.error(String(error))
          return shop
        }
      })
    },
    /** The simulated phone comes before the app's own script. A production build has none. */
    transformIndexHtml: {
      order: 'pre',
      handler: () =>
        withPhone ? [{ tag: 'script', attrs: { type: 'module', src: '/demo/phone.ts' }, injectTo: 'head' }] : [],
    },
  }
}

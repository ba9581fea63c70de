import { loadEnv } from 'vite'
import type { Plugin, ProxyOptions } from 'vite'
import type * as PlatformModule from './platform.ts'
import type * as ServerModule from './server.ts'
import type * as SocketModule from './socket.ts'

/** Where a real platform's addresses begin. */
const proxied = ['/api', '/shop', '/utility', '/attachment', '/static/dist', '/h5/static', '/websocket']

/** The demo shop draws its own map and knows its places. */
const demoMap = {
  'import.meta.env.VITE_MAP_TILES': JSON.stringify('/demo/map/{z}/{x}/{y}.svg'),
  'import.meta.env.VITE_MAP_SEARCH': JSON.stringify('/demo/places'),
}

/** Puts the demo shop behind the development server, or with API_HOST set a real platform. */
export function demoShop(): Plugin {
  let host: string | undefined
  let withPhone = false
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
      if (host || process.env.VITEST) return
      const { handlePlatform } = (await server.ssrLoadModule('/demo/server.ts')) as typeof ServerModule
      const { createPlatform } = (await server.ssrLoadModule('/demo/platform.ts')) as typeof PlatformModule
      const { serveSockets } = (await server.ssrLoadModule('/demo/socket.ts')) as typeof SocketModule
      const platform = createPlatform('large')
      if (server.httpServer) serveSockets(server.httpServer, platform)
      server.middlewares.use((request, response, next) => {
        handlePlatform(platform, request, response).then(done => {
          // whoever waits for a code reads it where the server was started
          for (const { to, text } of platform.outbox.splice(0)) server.config.logger.info(`  ✉ ${to}  ${text}`)
          if (!done) next()
        }, next)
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

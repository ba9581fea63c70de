/*
 * Answers HTTP requests for the demo platform and, with serveDemo, serves a built app beside it.
 * handlePlatform tries pictures, sounds, map tiles and other fixed addresses first, then turns API
 * requests into calls of platform.handle; false means the address was none of its own, and
 * serveDemo then looks for a file. A fault that a test has planted comes back as an Interruption
 * and is played out on the connection. The names of arrived changes are kept for the whole
 * process, not for one platform.
 */
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { basename, extname, join, normalize } from 'node:path'
import { gzipSync } from 'node:zlib'
import { mapTile, searchPlaces } from './core/map'
import { sounds } from './core/tones'
import { codeSheet } from './verify/code-sheet'
import { buttonPicture, facePicture, picture, specStyle } from './pictures'
import { createPlatform } from './platform'
import { Interruption } from './sessions'
import type { Platform } from './sessions'
import { FileReply } from './routes'
import type { Params } from './routes'
import { serveSockets } from './socket'

/**
 * The closing slash counts: /shop/x is the platform's, while a bare /shop is left to the app.
 */
const apiPath = /^\/(api|shop|utility)\//
const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.mp3': 'audio/mpeg',
  '.wasm': 'application/wasm',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
}

/** What the README asks of the app's own host; only documents and the worker heed the first, which is long. */
const protection = {
  'content-security-policy': [
    "default-src 'none'",
    "script-src 'self' 'wasm-unsafe-eval'",
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' https: data: blob:",
    "media-src 'self' https: blob:",
    "connect-src 'self'",
    "frame-src 'self' https:",
    "manifest-src 'self'",
    "worker-src 'self'",
    "frame-ancestors 'none'",
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; '),
  'x-content-type-options': 'nosniff',
  'referrer-policy': 'no-referrer',
}

async function bytesOf(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  return Buffer.concat(chunks)
}

async function paramsOf(request: IncomingMessage, url: URL): Promise<{ query: Params; file?: File }> {
  if (request.method !== 'POST') return { query: Object.fromEntries(url.searchParams) }
  const bytes = await bytesOf(request)
  const type = request.headers['content-type'] ?? ''
  // An empty POST body becomes {}, as JSON.parse would throw on an empty string.
  if (!type.startsWith('multipart/')) return { query: bytes.length ? (JSON.parse(bytes.toString()) as Params) : {} }
  // Response does the multipart parsing; it needs the original content type, which names the
  // boundary between the parts.
  const form = await new Response(new Uint8Array(bytes), { headers: { 'content-type': type } }).formData()
  const { file, ...query } = Object.fromEntries(form)
  return { query, file: file instanceof File ? file : undefined }
}

/** Some browsers play sounds only from a server that sends parts of a file. */
function sendPart(response: ServerResponse, type: string, bytes: Buffer, range = '') {
  const [, from = 0, to = bytes.length - 1] = /^bytes=(\d+)-(\d+)?/.exec(range) ?? []
  // The header's end is inclusive, subarray's is not: of 10 bytes, bytes=4- gives from 4 and to 9,
  // so subarray(4, 10) and the range 4-9/10. An end past the file is cut by subarray, and
  // content-range counts what is really sent.
  const part = bytes.subarray(Number(from), Number(to) + 1)
  response.writeHead(range ? 206 : 200, {
    'content-type': type,
    'cache-control': 'max-age=3600',
    'accept-ranges': 'bytes',
    ...(range && { 'content-range': `bytes ${from}-${Number(from) + part.length - 1}/${bytes.length}` }),
  })
  response.end(part)
}

function send(response: ServerResponse, type: string, content: string | Buffer, status = 200) {
  response.writeHead(status, { 'content-type': type, 'cache-control': 'no-store' }).end(content)
}

/** Changes that have arrived: as the web server before a real platform does, each is let through once. */
const arrived = new Set<string>()

function isRepeated({ 'x-once': name }: IncomingHttpHeaders) {
  if (typeof name !== 'string') return false
  const known = arrived.has(name)
  // Noted before the call runs, so a request that the browser repeats after a cut connection meets
  // 503 instead of changing things twice.
  arrived.add(name)
  return known
}

/** Answers the platform's own addresses; false leaves the request to whoever serves the app. */
export async function handlePlatform(
  platform: Platform,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<boolean> {
  const url = new URL(request.url ?? '/', 'http://demo')
  if (url.pathname.startsWith('/attachment/')) {
    const name = decodeURIComponent(url.pathname.slice('/attachment/'.length))
    const stored = platform.files.get(name)
    const drawn = picture(name)
    // Only word characters may stand between clips/ and .mp3, so the name cannot lead out of that
    // folder; a clip that cannot be read leaves the turn to the sources below.
    const clip =
      /^clips\/\w+\.mp3$/.test(name) && (await readFile(new URL(name, import.meta.url)).catch(() => undefined))
    if (clip) sendPart(response, types['.mp3']!, clip, request.headers.range)
    else if (sounds[name]) send(response, 'audio/wav', sounds[name])
    else if (stored) send(response, stored.type, stored.bytes)
    else if (drawn) send(response, types['.svg']!, drawn)
    else send(response, 'text/plain', 'not found', 404)
    return true
  }
  const given = { 'default-shop-icon': 'shop-0', default_picture: 'goods-1' }[basename(url.pathname, '.png')]
  if (given && url.pathname.startsWith('/static/dist/')) {
    send(response, types['.svg']!, picture(`demo/${given}.svg`)!)
    return true
  }
  const drawn = facePicture(url.pathname) ?? specStyle(url.pathname) ?? buttonPicture(url.pathname)
  if (drawn) {
    send(response, types['.svg']!, drawn)
    return true
  }
  if (url.pathname === '/demo/codes') {
    send(response, types['.html']!, await codeSheet(platform))
    return true
  }
  const tile = /^\/demo\/map\/(\d+)\/(\d+)\/(\d+)\.svg$/.exec(url.pathname)
  if (tile) {
    const [zoom, column, row] = tile.slice(1).map(Number) as [number, number, number]
    sendPart(response, types['.svg']!, Buffer.from(mapTile(zoom, column, row)))
    return true
  }
  if (url.pathname === '/demo/places') {
    send(response, types['.json']!, JSON.stringify(searchPlaces(Object.fromEntries(url.searchParams))))
    return true
  }
  // Has to come before the body is read, so that a request handed on is still untouched.
  if (!apiPath.test(url.pathname)) return false
  if (isRepeated(request.headers)) {
    send(response, 'text/html', '<h1>503</h1>', 503)
    return true
  }

  try {
    // Parsing stands inside the try, so malformed JSON ends as a 500 like other failures.
    const { query, file } = await paramsOf(request, url)
    const reply = await platform.handle(`${request.method} ${url.pathname}`, {
      query,
      headers: request.headers,
      file: file && { name: file.name, type: file.type, bytes: Buffer.from(await file.arrayBuffer()) },
    })
    if (reply instanceof FileReply) send(response, reply.type, reply.content)
    else send(response, 'application/json', JSON.stringify(reply))
  } catch (error) {
    // Of the faults, drop announces two bytes and sends one, cut sends none, and hang leaves the
    // connection open without a reply.
    if (!(error instanceof Interruption)) {
      console.error(error)
      send(response, 'text/html', '<h1>500</h1>', 500)
    } else if (error.fault === 'drop' || error.fault === 'cut') {
      // a browser sends again what ended without a first byte
      if (error.fault === 'drop') response.writeHead(200, { 'content-length': 2 }).write('{')
      request.socket.end()
    } else if (error.fault !== 'hang') {
      const { body, status } = error.fault
      if (typeof body === 'string') send(response, 'text/html', body, status)
      else send(response, 'application/json', JSON.stringify(body), status)
    }
  }
  // True even for hang, or serveDemo would answer the request with a file.
  return true
}

export interface DemoServer {
  platform: Platform
  url: string
  close(): Promise<void>
}

/** The demo platform together with a built app, for tests and the bench. */
export async function serveDemo(directory: string, platform = createPlatform()): Promise<DemoServer> {
  const server = createServer(async (request, response) => {
    if (await handlePlatform(platform, request, response)) return
    // Decoding comes first: /..%2Fx turns into /../x and then, normalized, into /x. In the other
    // order the dots would reach the join below.
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://demo').pathname))
    try {
      const file = path === '/' ? '/index.html' : path
      const type = types[extname(file)] ?? 'application/octet-stream'
      // The ^ belongs to text alone; the other words match anywhere, so application/manifest+json
      // is packed while png and mp3 are not.
      const packed = /^text|json|wasm|svg/.test(type)
      // Paths under /assets/ go out without the policy and may be kept for a year, which calls for
      // new names whenever their content changes.
      const { 'content-security-policy': policy, ...others } = protection
      // Read before any header is written, so a missing file can still become a 404.
      const bytes = await readFile(join(directory, file))
      const content = packed ? gzipSync(bytes) : bytes
      response.writeHead(200, {
        ...others,
        ...(!path.startsWith('/assets/') && { 'content-security-policy': policy }),
        'content-type': type,
        ...(packed && { 'content-encoding': 'gzip' }),
        'cache-control': path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
      })
      response.end(content)
    } catch {
      send(response, 'text/plain', 'not found', 404)
    }
  })
  serveSockets(server, platform)
  // Port 0 has the system pick a free one, which address() can tell only once the server listens.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  return {
    platform,
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    async close() {
      // server.close waits for open connections, and closeAllConnections leaves upgraded sockets
      // alone, so both kinds are ended first.
      platform.clients.forEach(client => client.drop())
      server.closeAllConnections()
      await new Promise(resolve => server.close(resolve))
    },
  }
}

// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => {
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
  // `positions` reads VITE_MAP_DATUM once, on import. Without a fresh module the second case would
  // still run with the system of the first.
  vi.resetModules()
})

/**
 * A position as records hold it, in GCJ-02. The WGS84 case expects the same spot 0.0014 lower in
 * latitude and 0.00624 lower in longitude.
 */
const square = { latitude: 39.9101, longitude: 116.40374 }

test.each([
  ['', square],
  ['WGS84', { latitude: 39.9087, longitude: 116.3975 }],
])(
  'a map of system %j shows a record at its own position, and a tap there gives the record’s',
  async (system, shown) => {
    vi.stubEnv('VITE_MAP_DATUM', system)
    const { fromMap, rounded, toMap } = await import('./positions')
    expect(rounded(toMap(square))).toEqual(shown)
    // Both conversions round to five digits, so the way back may miss by a little: four digits
    // here allow a difference below 0.00005.
    const back = fromMap(toMap(square))
    expect(back.latitude).toBeCloseTo(square.latitude, 4)
    expect(back.longitude).toBeCloseTo(square.longitude, 4)
  },
)

test('found places may lack anything but a name and a position', async () => {
  vi.stubEnv('VITE_MAP_SEARCH', 'https://example.com/places')
  // Only the first entry survives: its texts become numbers and its null address an empty one. A
  // null latitude counts as NaN, not as 0, which would be a real place on the equator; the third
  // has no name.
  const list = [
    { name: '湖滨', latitude: '30.25', longitude: '120.16', address: null },
    { name: '没有位置', latitude: null },
    { latitude: 30, longitude: 120 },
  ]
  const fetched = vi.fn<(url: string) => Promise<Response>>(async () => new Response(JSON.stringify({ list })))
  vi.stubGlobal('fetch', fetched)
  const { findPlaces } = await import('./positions')
  expect(await findPlaces('湖', square)).toEqual([{ name: '湖滨', latitude: 30.25, longitude: 120.16, address: '' }])
  expect(Object.fromEntries(new URL(fetched.mock.calls[0]![0]).searchParams)).toEqual({
    keyword: '湖',
    latitude: '39.9101',
    longitude: '116.40374',
  })
  fetched.mockResolvedValue(new Response('busy', { status: 503 }))
  await expect(findPlaces('湖')).rejects.toThrow()
})

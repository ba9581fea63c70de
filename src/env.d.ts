declare const __APP_VERSION__: string

interface ImportMetaEnv {
  /** the platform's server for a phone package; the web app calls the host it came from */
  readonly VITE_API_HOST?: string
  /** the map's pictures: an address with {z}, {x} and {y} */
  readonly VITE_MAP_TILES?: string
  /** answers places by `keyword`, or those around `latitude` and `longitude` */
  readonly VITE_MAP_SEARCH?: string
  /** "WGS84" where map and search know the true positions, not those of the mainland's maps */
  readonly VITE_MAP_DATUM?: string
  /** whom the map names as its source */
  readonly VITE_MAP_CREDIT?: string
}

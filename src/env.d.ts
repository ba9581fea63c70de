declare const __APP_VERSION__: string

interface ImportMetaEnv {
  /** the platform's server for a phone package; the web app calls the host it came from */
  readonly VITE_API_HOST?: string
}

import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import autoImport from 'unplugin-auto-import/vite'
import icons from 'unplugin-icons/vite'
import iconNames from 'unplugin-icons/resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { demoShop } from './demo/vite.ts'
import { codeLoader, sharedBy } from './scripts/code.ts'
import { offlineFiles } from './scripts/offline.ts'

/** One of several builds that run side by side writes the types of what needs no import. */
const writesTypes = (mode: string) => mode === 'development' || mode === 'production'

/** An area whose pages are made of many small parts: these come in one file, without what other areas use too. */
const parts = { minShareCount: 2, includeDependenciesRecursively: false }

/**
 * Few files keep a phone waiting least, if it needs all that is in them: one for every start, one for the workbench,
 * where a working day begins, and one for what the other pages share. A page that comes new adds to none of the first.
 * The simulated phone is there before the app looks for it.
 */
const files = [
  { name: 'phone', test: /demo[\\/]phone/ },
  ...sharedBy({
    main: ['main.ts'],
    core: ['start.ts', 'pages/index/index.vue', 'pages/account/login.vue'],
    workbench: ['pages/dashboard/index.vue'],
  }),
  { name: 'widgets', minShareCount: 2, test: /~icons|src[\\/](components[\\/](base|biz)|composables)[\\/]/ },
  { name: 'inventory', test: /src[\\/](pages|api)[\\/]pennoro/, ...parts },
  { name: 'sorting', test: /src[\\/](pages[\\/]apps|api)[\\/]sortation/, ...parts },
]

export default defineConfig(({ mode }) => ({
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  define: { __APP_VERSION__: JSON.stringify(manifest.version) },
  plugins: [
    codeLoader(),
    vue({ features: { optionsAPI: false } }),
    icons({ compiler: 'vue3', scale: 1 }),
    // Pages and components use Vue, the composables and the shared widgets without importing them.
    autoImport({
      include: [/\.vue$/, /\.vue\?vue/],
      imports: ['vue'],
      dirs: ['src/composables'],
      dts: writesTypes(mode) && 'src/auto-imports.d.ts',
    }),
    components({
      dirs: ['src/components'],
      resolvers: [iconNames({ prefix: 'i' })],
      dts: writesTypes(mode) && 'src/components.d.ts',
    }),
    demoShop(),
    offlineFiles(),
  ],
  // a build leaves the pages alone that are open on the development server
  server: { watch: { ignored: ['**/dist/**'] } },
  /** what is loaded late: found only then, it would begin the page anew under somebody's hands */
  optimizeDeps: {
    include: [
      ...['core', 'charts', 'components', 'renderers'].map(part => `echarts/${part}`),
      ...['barcode-detector/ponyfill', 'dompurify', 'gcoord', 'leaflet', 'qrcode', 'vant'],
    ],
  },
  css: { transformer: 'lightningcss' },
  build: {
    /** the oldest browsers in which all works; the README names them too */
    target: ['chrome111', 'safari16.4'],
    outDir: mode === 'demo' ? 'dist/demo' : 'dist/app',
    chunkSizeWarningLimit: 1200,
    /** what the packages in it ask to be told */
    license: { fileName: 'licenses.md' },
    rolldownOptions: { output: { codeSplitting: { groups: files } } },
  },
  test: { include: ['{src,demo}/**/*.test.ts'], pool: 'threads' },
}))

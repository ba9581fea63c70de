import type { Plugin } from 'vite'

/** Lets every `import()` of the build go through the app's own loader, which learns all files that the import needs. */
export function codeLoader(): Plugin {
  return {
    name: 'code-loader',
    enforce: 'pre',
    apply: 'build',
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          resolveDependencies: (file, needed, { hostType }) =>
            hostType === 'html' ? needed : [...new Set([file, ...needed])],
        },
      },
    }),
    load: {
      filter: { id: /^\0vite\/preload-helper\.js$/ },
      handler: () => `export { loadCode as __vitePreload } from '/src/platform/code.ts'`,
    },
  }
}

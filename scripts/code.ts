import { fileURLToPath } from 'node:url'
import type { Plugin, Rolldown } from 'vite'

const source = fileURLToPath(new URL('../src/', import.meta.url))

/** A file for all that some parts of the app need at once, pages excepted; the first file that needs a piece has it. */
export function sharedBy(files: Record<string, string[]>): Rolldown.CodeSplittingGroup[] {
  let names: Map<string, string> | undefined
  const sort = (graph: Rolldown.ChunkingContext) => {
    const sorted = new Map<string, string>()
    const add = (id: string, name: string) => {
      if (sorted.has(id)) return
      sorted.set(id, name)
      graph.getModuleInfo(id)?.importedIds.forEach(needed => add(needed, name))
    }
    for (const [name, parts] of Object.entries(files)) parts.forEach(part => add(source + part, name))
    return sorted
  }
  // what is imported later keeps a file of its own
  const alone = (id: string) => id.startsWith(`${source}pages/`) || id === `${source}start.ts`
  return Object.keys(files).map(name => ({
    debugName: name,
    name(id, graph) {
      names ??= sort(graph)
      return names.get(id) === name && !alone(id) ? name : null
    },
  }))
}

/** A file of the build with all that it imports, and their styles. */
function filesOf(bundle: Rolldown.OutputBundle, name: string, found = new Set<string>()) {
  const file = bundle[name]
  if (found.has(name) || file?.type !== 'chunk') return found
  found.add(name)
  file.imports.forEach(needed => filesOf(bundle, needed, found))
  file.viteMetadata?.importedCss.forEach(style => found.add(style))
  return found
}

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
    /** The page names the app's files, so that they don't wait for the first one to run. */
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const start = Object.values(bundle).find(
          file => file.type === 'chunk' && file.facadeModuleId === `${source}start.ts`,
        )
        return [...filesOf(bundle, start?.fileName ?? '')]
          .filter(name => !html.includes(name))
          .map(name => ({
            tag: 'link',
            injectTo: 'head',
            attrs: { rel: name.endsWith('.css') ? 'stylesheet' : 'modulepreload', crossorigin: true, href: `/${name}` },
          }))
      },
    },
  }
}

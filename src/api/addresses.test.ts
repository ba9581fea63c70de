import { expect, test } from 'vitest'

/** The demo shop reads the same endpoints, so it would answer a misspelt address too: only the platform wouldn't. */
test('addresses are the platform’s; after a wanted change: npx vitest run src/api -u', async () => {
  const files = import.meta.glob<Record<string, unknown>>(['./*.ts', '!./*.test.ts'], { eager: true })
  const routes = Object.values(files).flatMap(file =>
    Object.values(file).flatMap(one => (one as { route?: string } | undefined)?.route ?? []),
  )
  await expect(`${[...new Set(routes)].sort().join('\n')}\n`).toMatchFileSnapshot('addresses.txt')
})

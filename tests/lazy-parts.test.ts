import { readdir } from 'node:fs/promises'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld({ PLAYWRIGHT_RUN: '1' })
})
afterAll(() => world?.end())

// A chain library that needs what only Node has passes every other test, and fails in the page.
test('all that the page loads later, each coin family among it, loads in the browser', async () => {
  const { page } = await world.start()
  await page.waitForSelector('main')
  const parts = (await readdir('dist/renderer/assets')).filter(name => name.endsWith('.js'))
  // As a text, or the test's own tools would take the place of `import`.
  const failures = await page.evaluate(`
    Promise.all(${JSON.stringify(parts)}.map(part =>
      import(new URL('assets/' + part, location.href)).then(() => '', error => part + ': ' + error)
    )).then(results => results.filter(Boolean))
  `)
  expect(failures).toEqual([])
})

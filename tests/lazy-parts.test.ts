import { readdir } from 'node:fs/promises'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { owner as suiOwner } from '#sandbox/families/sui.ts'
import { owner as tonOwner } from '#sandbox/families/ton.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let page: RunningWallet['page']
beforeAll(async () => {
  world = await createWorld({ PLAYWRIGHT_RUN: '1' })
  page = (await world.start()).page
  await page.waitForSelector('main')
})
afterAll(() => world?.end())

// A chain library that needs what only Node has passes every other test, and fails in the page.
test('all that the page loads later, each coin family among it, loads in the browser', async () => {
  const files = await readdir('dist/renderer/assets')
  // The first script would start a second wallet.
  const parts = files.filter(name => name.endsWith('.js') && !name.startsWith('first-script'))
  // As a text, or the test's own tools would take the place of `import`.
  const failures = await page.evaluate(`
    Promise.all(${JSON.stringify(parts)}.map(part =>
      import(new URL('assets/' + part, location.href)).then(() => '', error => part + ': ' + error)
    )).then(results => results.filter(Boolean))
  `)
  expect(failures).toEqual([])
})

// Some fail only when they are used. One row for each family whose library is like that.
test.each([
  {
    name: 'solanaCoinApi',
    currencyId: 'solana',
    intent: {
      type: 'transfer',
      sender: 'GjJyeC1r2RgkuoCWMyPYkCWSGSGLcz266EaAkLA27AhL',
      recipient: '9WzDXwBbmkg8ZTbNMqUxvQRAyrZzDsGYdLVL9zYtAWWM',
    },
  },
  {
    name: 'aptosCoinApi',
    currencyId: 'aptos',
    intent: {
      type: 'send',
      sender: `0x${'1'.repeat(64)}`,
      recipient: `0x${'2'.repeat(64)}`,
    },
  },
  {
    name: 'suiApi',
    currencyId: 'sui',
    intent: { type: 'send', sender: suiOwner, recipient: `0x${'2'.repeat(64)}` },
  },
  {
    name: 'tonApi',
    currencyId: 'ton',
    intent: {
      type: 'send',
      sender: tonOwner.address,
      senderPublicKey: tonOwner.publicKey,
      recipient: `0:${'2'.repeat(64)}`,
    },
  },
])('$name builds a transaction in the browser', async ({ name, currencyId, intent }) => {
  const parts = await readdir('dist/renderer/assets')
  const files = parts.filter(part => /^coin-api-.*\.js$/.test(part))
  const config = JSON.parse(world.sandbox.settings.CONFIG_OVERRIDES ?? '{}')
  const crafted = await page.evaluate(`
    Promise.all(${JSON.stringify(files)}.map(file =>
      import(new URL('assets/' + file, location.href))
    )).then(async modules => {
      const api = modules.map(module => module.${name}).find(Boolean)
      const config = async () => (${JSON.stringify(config[`config_currency_${currencyId}`])})
      const context = { currencyId: '${currencyId}', config, logger() {} }
      const asset = { type: 'native' }
      const intent = { intentType: 'transaction', asset, amount: 5n, ...${JSON.stringify(intent)} }
      return (await api.craftTransaction(context, intent)).transaction
    })
  `)
  expect(crafted).toMatch(/^.{100,}$/)
})

import { parseArgs } from 'node:util'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'
import { findRichAccounts } from './device-account.ts'
import { createWorld } from './wallet-world.ts'

const usage = `npm run app:shot -- <route> <file.png> [options]
  --accounts large   the stored accounts: ${Object.keys(walletSizes).join(', ')}; or rich: one of each network
  --dark             the dark scheme
  --width 1024       width of the window in pixels
  --height 768       height of the window`

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    accounts: { type: 'string', default: 'none' },
    dark: { type: 'boolean', default: false },
    width: { type: 'string', default: '1024' },
    height: { type: 'string', default: '768' },
  },
})
const [route, path] = positionals
const isRich = values.accounts === 'rich'
const size = walletSizes[values.accounts as keyof typeof walletSizes]
if (!route?.startsWith('/') || !path?.endsWith('.png') || (!size && !isRich)) {
  console.error(usage)
  process.exit(1)
}

const accounts = isRich ? await findRichAccounts() : makeStoredAccounts(size)
const world = await createWorld()
try {
  await world.setUp(accounts, { theme: values.dark ? 'dark' : 'light' })
  const { page } = await world.start()
  page.on('pageerror', error => console.error(error))
  await page.setViewport({ width: Number(values.width), height: Number(values.height) })
  await page.evaluate(hash => location.replace(`#${hash}`), route)
  await page.reload()
  await page.waitForFunction(() => document.querySelector('main, nav'), { timeout: 20_000 })
  await new Promise(resolve => setTimeout(resolve, 1500)) // prices and pictures arrive
  await page.screenshot({ path: path as `${string}.png` })
  console.log(path)
} finally {
  await world.end()
}

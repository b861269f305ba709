import { existsSync, readFileSync } from 'node:fs'
import { mkdir, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { delay } from '#core/async/retry.ts'
import { createDesktopShell } from '#desktop/create-desktop-shell.ts'
import { makeStoredAccounts, type StoredAccount, walletSizes } from '#sandbox/wallets.ts'
import { type Bench, compare, report } from '../scripts/bench/bench.ts'
import type { RunningWallet } from './running-wallet.ts'
import { silentChains } from './silent-chains.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const bench: Bench = async () => {
  await measureStart(makeStoredAccounts({ accounts: 2, operationsEach: 40 }), 2)
  await measureStart(makeStoredAccounts({ accounts: 2, operationsEach: 50_000 }), 2)
  await measureStart(makeStoredAccounts(walletSizes.large), 3)
}
export default bench

/** Both times run from the start of a process to the first frame that shows something of its page. */
async function measureStart(accounts: StoredAccount[], aim: number): Promise<void> {
  // Users have no tools for developers, which take a moment of each start.
  const world = await createWorld({ ...silentChains, DEVELOPER_TOOLS: '' })
  try {
    await world.setUp(accounts)
    await startOnce(world)
    await compare({
      what: `Start to the first page, ${accounts.length} accounts with ${countOperations(accounts)} operations`,
      ours: () => timeStart(world),
      against: 'a page with one word in the same shell',
      theirs: () => timePlainPage(join(world.dataDirectory, 'plain')),
      aim,
    })
    if (accounts.length < walletSizes.large.accounts) return
    const wallet = await world.start()
    await printFirstScreenSize(wallet)
    await measureMemory(wallet, join(world.dataDirectory, 'app.json'))
    await measureBridge(wallet)
  } finally {
    await world.end()
  }
}

const countOperations = (accounts: StoredAccount[]) =>
  accounts.reduce((sum, { data }) => sum + data.operations.length, 0)

/**
 * What a first start makes, such as the keys of the sync, is stored when the wallet is closed, and what
 * the browser has compiled a few seconds after the start.
 */
async function startOnce(world: WalletWorld): Promise<void> {
  const wallet = await world.start()
  await wallet.page.waitForSelector('main')
  const compiledScript = join(world.dataDirectory, 'browser', 'compiled-script')
  while (!existsSync(compiledScript)) await delay(100)
  await wallet.close()
}

async function timeStart(world: WalletWorld): Promise<number> {
  const start = Date.now()
  const wallet = await world.start()
  await wallet.page.waitForSelector('main')
  const time = (await wallet.page.evaluate(findFirstPaint)) - start
  await wallet.kill()
  return time
}

async function measureMemory({ page }: RunningWallet, file: string): Promise<void> {
  await new Promise(resolve => setTimeout(resolve, 10_000)) // histories are read, syncs give up
  const session = await page.createCDPSession()
  await session.send('HeapProfiler.collectGarbage')
  const { usedSize, backingStorageSize } = await session.send('Runtime.getHeapUsage')
  const { size } = await stat(file)
  report(
    {
      what: 'Memory of the page with 200 accounts',
      ours: (usedSize + backingStorageSize) / 1e6,
      against: 'the file that holds them',
      theirs: size / 1e6,
      aim: 1.4,
    },
    'MB',
  )
}

async function printFirstScreenSize({ page }: RunningWallet): Promise<void> {
  await page.waitForSelector('main')
  await page.evaluate(findFirstPaint)
  const names = await page.evaluate(() => {
    const painted = performance.getEntriesByName('first-contentful-paint')[0]?.startTime
    return performance
      .getEntriesByType('resource')
      .filter(
        ({ name, startTime }) => /\.(js|css)$/.test(name) && startTime < (painted ?? Infinity),
      )
      .map(({ name }) => new URL(name).pathname)
  })
  const sizes = names.map(name => gzipSync(readFileSync(join('dist/renderer', name))).length)
  const total = sizes.reduce((sum, size) => sum + size, 0)
  console.log(`First screen: ${Math.round(total / 1000)} KB compressed in ${names.length} files`)
}

async function timePlainPage(directory: string): Promise<number> {
  await mkdir(directory, { recursive: true })
  await writeFile(join(directory, 'index.html'), '<!doctype html><title>Plain</title>Word')
  const start = Date.now()
  let tell: (time: unknown) => void
  const painted = new Promise(resolve => {
    tell = resolve
  })
  const window = await createDesktopShell().openWindow({
    title: 'Plain',
    pageDirectory: directory,
    profileDirectory: join(directory, 'profile'),
    headless: true,
    preload: `{
      const ipc = desktopIpc;
      (${findFirstPaint})().then(time => ipc.invoke('painted', time))
    }`,
    handle: (_channel, [time]) => tell(time),
  })
  const time = Number(await painted) - start
  await window.close()
  return time
}

/**
 * By the browser's own record: the tools that ask for it take longer to connect. The outline that the
 * wallet's window shows before has neither texts nor pictures, and does not count.
 */
function findFirstPaint(): Promise<number> {
  return new Promise(resolve => {
    const observer = new PerformanceObserver(list => {
      const [paint] = list.getEntriesByName('first-contentful-paint')
      if (paint) resolve(performance.timeOrigin + paint.startTime)
    })
    observer.observe({ type: 'paint', buffered: true })
  })
}

async function measureBridge({ page }: RunningWallet): Promise<void> {
  const times = await page.evaluate(async () => {
    const time = async (run: () => unknown) => {
      const start = performance.now()
      await run()
      return performance.now() - start
    }
    const { db } = window.zvk
    const value = (await db.getKey('app', 'accounts')) as object[]
    const text = JSON.stringify(value)
    const lastSyncDate = new Date().toISOString()
    const sync = value.map((_, index) => ({
      keyPath: `accounts.${index}.data.lastSyncDate`,
      value: lastSyncDate,
    }))
    return {
      write: await time(() => db.setKey('app', 'accounts', value)),
      writeSync: await time(() => db.setKeys('app', sync)),
      read: await time(() => db.getKey('app', 'accounts')),
      parse: await time(() => JSON.parse(text)),
    }
  })
  const parse = { against: 'JSON.parse of the same text', theirs: times.parse }
  report({
    what: 'Read 200 accounts, but no history, through the bridge',
    ours: times.read,
    ...parse,
    aim: 4,
  })
  report({ what: 'Write 200 accounts through the bridge', ours: times.write, ...parse, aim: 8 })
  report({ what: 'Write what a sync changes in them', ours: times.writeSync, ...parse, aim: 5 })
}

import * as fc from 'fast-check'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { type Chain, createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import { createExplorer } from '../node/explorer.ts'
import { serveTestExplorer } from '../testing/test-explorer.ts'
import { addressAt, listCoins, spend, testXpub } from '../testing/test-wallet.ts'
import { listOperations } from './account-operations.ts'
import { listUnspentOutputs } from './wallet-transactions.ts'
import { createXpubEngine, getXpubAddresses, type XpubEngine } from './xpub-engine.ts'
import { syncXpub } from './xpub-sync.ts'

const GAP = 3
const outside = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'

let chain: Chain
const controls = serveTestExplorer(() => chain)
beforeEach(() => {
  chain = createChain(getChainRules('bitcoin'))
})

const derivationMode = WalletDerivationMode.NATIVE_SEGWIT
const makeEngine = () => createXpubEngine({ xpub: testXpub, currencyId: 'bitcoin', derivationMode })

const explorer = (batchSize: number) =>
  createExplorer({ baseUrl: 'http://explorer.test/blockchain/v4/bitcoin', batchSize })

type Fate = { depth: number; seed: number }

/** Another branch wins: some of the transactions are in its blocks, some wait, some vanish. */
function reorganise({ depth, seed }: Fate): void {
  let state = seed
  const isLucky = () => {
    state = (state * 48271 + 11) % 2147483647
    return state % 8 < 5
  }
  chain.dropBlocks(depth)
  for (let count = 0; count <= depth; count++) chain.mine({ isTaken: isLucky })
  for (const { id } of chain.listWaiting()) if (isLucky()) chain.evict(id)
}

const place = fc.record({ branch: fc.nat(1), index: fc.nat(7) })
const fate = fc.record({ depth: fc.integer({ min: 1, max: 5 }), seed: fc.nat(1e6) })
const never = { nil: Number.POSITIVE_INFINITY }
const round = fc.record({
  payments: fc.array(place, { maxLength: 5 }),
  spending: fc.array(fc.record({ coin: fc.nat(20), change: place }), { maxLength: 2 }),
  blocks: fc.nat(2),
  reorganisation: fc.option(fate),
  batchSize: fc.integer({ min: 1, max: 4 }),
  failsAfter: fc.option(fc.nat(40), never),
  reorganisesAfter: fc.option(fc.nat(40), never),
  fate,
})
type Round = typeof round extends fc.Arbitrary<infer Value> ? Value : never

const quiet = { payments: [], spending: [], blocks: 0, reorganisation: null }

function play({
  payments,
  spending,
  blocks,
  reorganisation,
}: Pick<Round, keyof typeof quiet>): void {
  for (const { branch, index } of payments)
    chain.pay([{ address: addressAt(branch, index), amount: 100_000n }])
  for (const { coin: number, change } of spending) {
    const coins = listCoins(chain, 8)
    const coin = coins[number % coins.length]
    if (!coin || coin.amount < 10_000n) continue
    spend(chain, coin, [
      { address: outside, amount: coin.amount / 4n },
      { address: addressAt(change.branch, change.index), amount: coin.amount / 2n },
    ])
  }
  for (let count = 0; count < blocks; count++) chain.mine()
  if (reorganisation) reorganise(reorganisation)
}

async function sync(engine: XpubEngine, round: Round): Promise<XpubEngine> {
  let requests = 0
  controls.interrupt = () => {
    requests++
    if (requests === round.reorganisesAfter) reorganise(round.fate)
    return requests > round.failsAfter ? new Response('', { status: 500 }) : undefined
  }
  try {
    return await syncXpub(engine, explorer(round.batchSize), GAP)
  } catch {
    return engine
  } finally {
    controls.interrupt = undefined
  }
}

const summarize = (engine: XpubEngine) => ({
  height: engine.currentBlockHeight,
  addresses: getXpubAddresses(engine),
  freshAddress: engine.freshAddress,
  outputs: toTexts(listUnspentOutputs(engine)),
  operations: toTexts(listOperations(engine, 'id')),
})
const toTexts = (items: object[]) => items.map(item => JSON.stringify(item)).sort()

const sumOf = (amounts: { toFixed(): string }[]) =>
  amounts.reduce((sum, amount) => sum + BigInt(amount.toFixed()), 0n)

const balanceOf = (engine: XpubEngine) =>
  sumOf(listUnspentOutputs(engine).map(({ value }) => value))

test('syncs in pages of any size, through reorganisations and broken off anywhere, end as one sync', async () => {
  await fc.assert(
    fc.asyncProperty(fc.array(round, { minLength: 1, maxLength: 6 }), async rounds => {
      chain = createChain(getChainRules('bitcoin'))
      let engine = makeEngine()
      for (const round of rounds) {
        play(round)
        engine = await sync(engine, round)
      }
      engine = await syncXpub(engine, explorer(2), GAP, rounds.length % 2 === 0)
      const fresh = await syncXpub(makeEngine(), explorer(1000), GAP)
      expect(summarize(engine)).toEqual(summarize(fresh))

      const known = new Set(getXpubAddresses(engine).map(({ address }) => address))
      const coins = listCoins(chain, 8).filter(coin =>
        known.has(addressAt(coin.branch, coin.index)),
      )
      const balance = coins.reduce((sum, { amount }) => sum + amount, 0n)
      expect(balanceOf(engine)).toBe(balance)
      expect(sumOf(listOperations(engine, 'id').map(getSignedAmount))).toBe(balance)
    }),
    { numRuns: 80 },
  )
})

test('what the explorer left out once is found after a start, and when the user refreshes', async () => {
  for (const amount of [1_000n, 2_000n, 4_000n]) {
    chain.pay([{ address: addressAt(0, 0), amount }])
    chain.mine()
  }
  const whole = await syncXpub(makeEngine(), explorer(10), GAP)
  const [[first, ...others], change] = whole.branches
  const confirmed = first?.confirmed.filter(({ block }) => block.height !== 2) ?? []
  const history = { address: addressAt(0, 0), confirmed, pending: [] }
  const engine: XpubEngine = { ...whole, branches: [[history, ...others], change] }
  expect(balanceOf(await syncXpub(engine, explorer(10), GAP))).toBe(5_000n)
  expect(balanceOf(await syncXpub(engine, explorer(10), GAP, true))).toBe(7_000n)
  const baseUrl = 'http://not-asked-before.test/blockchain/v4/bitcoin'
  const afterStart = createExplorer({ baseUrl, batchSize: 10 })
  expect(balanceOf(await syncXpub(engine, afterStart, GAP))).toBe(7_000n)
})

test('a balance adds up though fields are null, amounts plain numbers or some ids in capitals', async () => {
  play({ ...quiet, payments: [{ branch: 0, index: 0 }], blocks: 1 })
  play({ ...quiet, spending: [{ coin: 0, change: { branch: 1, index: 0 } }], blocks: 1 })
  const whole = balanceOf(await syncXpub(makeEngine(), explorer(10), GAP))
  expect(whole).toBeGreaterThan(0n)

  const nowhere = { output_hash: null, output_index: null, address: null, value: null }
  const spoil = (key: string, value: unknown) => {
    if (['sequence', 'fees', 'spent_at_height', 'received_at'].includes(key)) return null
    if (key === 'value') return Number(value)
    if (key === 'id') return String(value).toUpperCase()
    const isForeign = Object(value).output_hash && !Object(value).address
    return isForeign ? { ...Object(value), ...nowhere } : value
  }
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    Response.json(JSON.parse(await (await fetch(...request)).text(), spoil)),
  )
  const odd = await syncXpub(makeEngine(), explorer(10), GAP).finally(() =>
    vi.stubGlobal('fetch', fetch),
  )
  expect(balanceOf(odd)).toBe(whole)
})

test('a history of which the explorer knows no block is soon begun anew', async () => {
  const payments = 64
  for (let count = 0; count < payments; count++) {
    chain.pay([{ address: addressAt(0, 0), amount: 1_000n }])
    chain.mine()
  }
  const engine = await syncXpub(makeEngine(), explorer(1000), GAP)
  chain.dropBlocks(payments)
  for (let count = 0; count <= payments; count++) chain.mine()

  let requests = 0
  controls.interrupt = () => void requests++
  const synced = await syncXpub(engine, explorer(1000), GAP)
  controls.interrupt = undefined
  expect(balanceOf(synced)).toBe(1_000n * BigInt(payments))
  expect(requests).toBeLessThan(payments)
})

test('a server that is behind the one before hides a payment for one sync at most', async () => {
  chain.pay([{ address: addressAt(0, 0), amount: 1_000n }])
  chain.mine()
  const before = await syncXpub(makeEngine(), explorer(10), GAP)
  chain.pay([{ address: addressAt(0, 1), amount: 2_000n }])
  chain.mine()
  controls.interrupt = path => {
    if (path.endsWith('/transactions')) return Response.json({ data: [] })
    return /\/blocks\/\d+$/.test(path) ? Response.json(null) : undefined
  }
  const behind = await syncXpub(before, explorer(10), GAP)
  expect(balanceOf(behind)).toBe(1_000n)
  controls.interrupt = undefined
  expect(balanceOf(await syncXpub(behind, explorer(10), GAP))).toBe(3_000n)
})

test('with nothing new, only what waits for a block is asked for', async () => {
  const requests: string[] = []
  controls.interrupt = path => void requests.push(path)
  const syncAndCount = async (engine: XpubEngine) => {
    requests.length = 0
    return { engine: await syncXpub(engine, explorer(10), GAP), count: requests.length }
  }
  chain.pay([{ address: addressAt(0, 0), amount: 1_000n }])
  chain.mine({ time: new Date(0) })
  chain.pay([{ address: addressAt(0, 1), amount: 2_000n }])
  const first = await syncAndCount(makeEngine())
  const again = await syncAndCount(first.engine)
  expect(again.engine).toBe(first.engine)
  expect(again.count).toBe(getXpubAddresses(first.engine).length + 1)

  chain.pay([{ address: addressAt(0, 2), amount: 4_000n }])
  const waiting = await syncAndCount(again.engine)
  expect(balanceOf(waiting.engine)).toBe(7_000n)
  chain.mine()
  const mined = await syncAndCount(waiting.engine)
  expect(mined.engine.branches[0].map(({ confirmed }) => confirmed.length)).toContain(1)
  expect(mined.engine.branches.flat().flatMap(({ pending }) => pending)).toEqual([])
})

describe('an explorer that answers', () => {
  const isPage = (path: string) => path.includes('/transactions')
  const page = (...heights: number[]) =>
    Response.json({
      data: heights.map(height => ({
        id: `${height}`,
        received_at: '',
        fees: '0',
        inputs: [],
        outputs: [],
        block: { height, hash: `${height}`, time: '' },
      })),
      token: 'again',
    })
  let pages = 0
  const endless = () => Response.json({ data: [], token: String(pages++) })

  test.each([
    ['with an error', () => new Response('', { status: 503 }), 'TalisoAPI5xx'],
    ['half of the text', () => new Response('{"data":[{"id":"a'), 'UnexpectedHttpAnswer'],
    ['without amounts', () => Response.json({ data: [{ id: 'a' }] }), 'InfrastructureError'],
    ['newest first', () => page(9, 8), 'InfrastructureError'],
    ['the same page for ever', () => page(8), 'InfrastructureError'],
    ['another page for ever', () => endless(), 'InfrastructureError'],
  ])('%s fails the sync', async (_what, answer, name) => {
    controls.interrupt = path => (isPage(path) ? answer() : undefined)
    await expect(syncXpub(makeEngine(), explorer(10), GAP)).rejects.toMatchObject({ name })
  })
})

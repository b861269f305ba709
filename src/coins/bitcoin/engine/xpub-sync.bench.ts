import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { createExplorerService } from '#sandbox/families/bitcoin/chain/explorer-service.ts'
import { type Bench, compare, timeOf } from '../../../../scripts/bench/bench.ts'
import { replay } from '../../../../scripts/bench/replay.ts'
import { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import { createExplorer, type Explorer } from '../node/explorer.ts'
import { addressAt, testXpub } from '../testing/test-wallet.ts'
import { listOperations } from './account-operations.ts'
import { listUnspentOutputs } from './wallet-transactions.ts'
import { createXpubEngine, type XpubEngine } from './xpub-engine.ts'
import { syncXpub } from './xpub-sync.ts'

const TRANSACTIONS = 10_000
const ADDRESSES = 1_000
const PATH = '/blockchain/v4/bitcoin'

/** Requests that are open at the same time during a sync. */
const SIDE_BY_SIDE = 80

const bench: Bench = async () => {
  const [first = new Map(), second = new Map()] = await recordSyncs()
  const { baseUrl, stop } = await replay(new Map([...first, ...second]))
  const explorer = createExplorer({ baseUrl: baseUrl + PATH, batchSize: 1000 })

  const measure = (what: string, engine: XpubEngine, paths: string[]) =>
    compare({
      what: `${what}, ${paths.length} requests`,
      ours: () => timeOf(() => syncAndList(engine, explorer)),
      against: 'the requests alone',
      theirs: () => timeOf(() => askOnly(baseUrl, paths)),
      aim: 3.5,
    })
  const nothing = makeEngine()
  const synced = await syncAndList(nothing, explorer)
  const fromNothing = `${TRANSACTIONS} transactions synchronised from nothing`
  await measure(fromNothing, nothing, [...first.keys()])
  await measure('The same account with nothing new', synced, [...second.keys()])
  await stop()
}
export default bench

async function syncAndList(engine: XpubEngine, explorer: Explorer): Promise<XpubEngine> {
  const synced = await syncXpub(engine, explorer)
  const count = listOperations(synced, 'id').length + listUnspentOutputs(synced).length
  if (count !== 2 * TRANSACTIONS) throw new Error(`${count} operations and outputs`)
  return synced
}

async function askOnly(baseUrl: string, paths: string[]): Promise<void> {
  await mapWithConcurrencyLimit(SIDE_BY_SIDE, paths, async path =>
    (await fetch(baseUrl + path)).text(),
  )
}

function makeEngine(): XpubEngine {
  const derivationMode = WalletDerivationMode.NATIVE_SEGWIT
  return createXpubEngine({ xpub: testXpub, currencyId: 'bitcoin', derivationMode })
}

/** What the sandbox's explorer answers to a first and to a second sync, by the path that is asked. */
async function recordSyncs(): Promise<Map<string, string>[]> {
  const chain = createChain(getChainRules('bitcoin'))
  for (let number = 0; number < TRANSACTIONS; number++) {
    chain.pay([{ address: addressAt(0, number % ADDRESSES), amount: 100_000n }])
    if (number % 10 === 9) chain.mine({ time: new Date(0) })
  }
  const service = createExplorerService(() => chain)
  const explorer = createExplorer({ baseUrl: `http://127.0.0.1${PATH}`, batchSize: 1000 })
  const syncs: Map<string, string>[] = []
  const { fetch } = globalThis
  globalThis.fetch = async input => {
    const url = new URL(String(input))
    const answer = await service.answer(new Request(url))
    syncs.at(-1)?.set(url.pathname + url.search, await answer.clone().text())
    return answer
  }
  let engine = makeEngine()
  while (syncs.length < 2) {
    syncs.push(new Map())
    engine = await syncXpub(engine, explorer)
  }
  globalThis.fetch = fetch
  return syncs
}

import { lastValueFrom } from 'rxjs'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { createGenericAccountShape } from '#core/generic-bridge/generic-sync.ts'
import type { Account } from '#core/model/account.ts'
import { type Bench, compare, timeOf } from '../../../../scripts/bench/bench.ts'
import { type Answers, replay } from '../../../../scripts/bench/replay.ts'
import { configDefaults } from '../chains.ts'
import { evmCoinApi } from '../coin-api.ts'
import { createEvmBridgeHooks } from '../transaction/bridge-hooks.ts'

const TRANSACTIONS = 10_000
const TOKENS = 300
const MOST_RECORDS = 500
const PATH = '/blockchain/v4/eth'

const currency = getCryptoCurrencyById('ethereum')
const address = addressOf(7)
const stranger = addressOf(8)

const bench: Bench = async () => {
  const answers: Answers = new Map()
  const { fetch } = globalThis
  globalThis.fetch = async (input, init) => {
    const { pathname, searchParams, search } = new URL(String(input))
    const body = init?.body ? String(init.body) : ''
    const answer = JSON.stringify(answerAs(pathname.slice(PATH.length + 1), searchParams, body))
    answers.set(pathname + search + body, answer)
    return new Response(answer, { headers: { 'Content-Type': 'application/json' } })
  }
  await sync('http://recorded')
  globalThis.fetch = fetch

  const { baseUrl, stop } = await replay(answers)
  const paths = [...answers.keys()]
  const what = `${TRANSACTIONS} transactions with ${TOKENS} tokens synchronised from nothing`
  await compare({
    what: `${what}, ${paths.length} requests`,
    ours: () => timeOf(() => sync(baseUrl)),
    against: 'the requests alone',
    theirs: () => timeOf(() => askOnly(baseUrl, paths)),
    aim: 7,
  })
  await stop()
}
export default bench

async function sync(base: string): Promise<void> {
  setCryptoAssetsStore({
    findTokenById: async () => undefined,
    findTokenByAddressInCurrency: async contract => tokenOf(contract),
    getTokensSyncHash: async () => '',
  })
  const config = { ...(configDefaults.config_currency_ethereum as object), talisoExplorerUri: base }
  const context = { currencyId: currency.id, config: async () => config, logger: () => undefined }
  const hooks = createEvmBridgeHooks(currency)
  const getShape = createGenericAccountShape(() => ({
    currency,
    family: 'evm',
    api: evmCoinApi,
    context,
    hooks,
  }))
  const path = { derivationPath: '', derivationMode: '', index: 0, rest: {} }
  const shape = getShape({ currency, address, ...path }, { paginationConfig: {} })
  const { operations, subAccounts } = (await lastValueFrom(shape as never)) as Account
  const counts = [operations.length, subAccounts?.length]
  if (String(counts) !== String([TRANSACTIONS, TOKENS])) throw new Error(`read ${counts}`)
}

/** One page names the next; the pages of the two walks come side by side. */
async function askOnly(baseUrl: string, paths: string[]): Promise<void> {
  const ask = async (path: string) => {
    const [url, ...body] = path.split(/(?=\[)/)
    const init = body.length > 0 ? { method: 'POST', body: body.join('') } : {}
    await (await fetch(baseUrl + url, init)).text()
  }
  const isOfWalk = (path: string) => path.includes('batch_size=10000')
  const walks = [paths.filter(isOfWalk), paths.filter(path => !isOfWalk(path))]
  await Promise.all(
    walks.map(async walk => {
      for (const path of walk) await ask(path)
    }),
  )
}

const transactions = Array.from({ length: TRANSACTIONS }, (_, number) => describe(number))

/** Every second one moves a token, the others coins. */
function describe(number: number) {
  const height = 1_000_000 + number
  const isToken = number % 2 === 0
  const contract = addressOf(1000 + ((number / 2) % TOKENS))
  return {
    hash: `0x${height.toString(16).padStart(64, '0')}`,
    block: { height, hash: `0x${height}`, time: new Date(height * 12_000).toISOString() },
    nonce_value: number,
    gas_price: '20000000000',
    gas_used: '21000',
    value: isToken ? '0' : '5',
    status: 1,
    from: address,
    to: isToken ? contract : stranger,
    input: `0xa9059cbb${'0'.repeat(128)}`,
    transfer_events: isToken ? [{ contract, from: address, to: stranger, count: '3' }] : [],
    erc721_transfer_events: [],
    erc1155_transfer_events: [],
    actions: [],
  }
}

function answerAs(path: string, query: URLSearchParams, body: string): unknown {
  if (path === 'block/current') return transactions.at(-1)?.block
  if (path.endsWith('/balance')) return { balance: '1000' }
  if (path === 'contract/read')
    return JSON.parse(body).map(() => ({ response: `0x${'1'.padStart(64, '0')}` }))
  const highest = Number(query.get('to_height') ?? Number.POSITIVE_INFINITY)
  const found = transactions.filter(({ block }) => block.height <= highest)
  if (query.get('order') === 'descending') found.reverse()
  const start = Number(query.get('token') ?? 0)
  const end = start + Math.min(Number(query.get('batch_size')), MOST_RECORDS)
  return { data: found.slice(start, end), token: end < found.length ? String(end) : '' }
}

function addressOf(number: number): string {
  return `0x${number.toString(16).padStart(40, '0')}`
}

function tokenOf(contractAddress: string): TokenCurrency {
  const unit = { name: contractAddress, code: 'T', magnitude: 6 }
  return {
    type: 'TokenCurrency',
    id: `ethereum/erc20/${contractAddress}`,
    name: contractAddress,
    ticker: 'T',
    units: [unit],
    contractAddress,
    parentCurrencyId: 'ethereum',
    tokenType: 'erc20',
  }
}

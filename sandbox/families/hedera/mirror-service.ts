import { failure, jsonService, type Query, type SandboxService } from '../../service.ts'
import { GAS_PRICE, type HederaChain, nodes, RATE, TOKEN_GAS } from './chain.ts'
import { openMessage, readBody, readSigned } from './read-transaction.ts'
import type { Entry, Holder, Log, TokenRules } from './state.ts'

const ROOT = '/api/v1'
/** Fewer than anybody asks for: a short page is not the last one. */
const PAGE_SIZE = 3
const TRANSFER = '0xddf252ad1be2c89b69c2b068fc378daa952ba7f163c4a11628f55a4df523b3ef'

/** The part of the network's memory that the wallet uses. Balances are numbers, however long. */
export function createMirrorService(
  chain: HederaChain,
  tokens: ReadonlyMap<string, TokenRules>,
): SandboxService {
  const find = (id = ''): Holder => {
    chain.keepTime()
    const holder = chain.getState().find(id)
    if (!holder) throw failure(404, 'Not found')
    return holder
  }

  const service = jsonService('hedera-mirror', {
    [`${ROOT}/accounts`](query) {
      chain.keepTime()
      const accounts = [...chain.getState().accounts.values()]
      const own = accounts.filter(({ key }) => key === query['account.publickey'])
      return { accounts: own.map(describeAccount), links: { next: null } }
    },
    [`${ROOT}/accounts/:id`]: ({ id }) => describeAccount(find(id)),
    [`${ROOT}/accounts/:id/tokens`]({ id, ...query }) {
      const held = [...find(id).tokens].filter(
        ([token]) => !query['token.id'] || query['token.id'] === token,
      )
      return {
        tokens: held.map(([token_id, { balance, since, isFrozen }]) => ({
          token_id,
          balance: raw(balance),
          created_timestamp: since,
          freeze_status: isFrozen ? 'FROZEN' : 'UNFROZEN',
          kyc_status: 'NOT_APPLICABLE',
        })),
        links: { next: null },
      }
    },
    [`${ROOT}/tokens/:id`]({ id = '' }) {
      const token = tokens.get(id)
      if (!token) throw failure(404, 'Not found')
      const { fee } = token
      return {
        token_id: id,
        symbol: token.symbol,
        decimals: String(token.decimals),
        treasury_account_id: token.treasury,
        custom_fees: {
          fixed_fees: fee
            ? [
                {
                  amount: Number(fee.amount),
                  collector_account_id: fee.collector,
                  denominating_token_id: null,
                },
              ]
            : [],
          fractional_fees: [],
        },
      }
    },

    [`${ROOT}/transactions`](query, _body, request) {
      chain.keepTime()
      const account = query['account.id']
      const wanted = chain
        .listEntries()
        .filter(entry => !account || concerns(entry, account))
        .filter(({ timestamp }) => isWithin(timestamp, request))
      return toPage('transactions', wanted.map(describeEntry), query, request)
    },
    [`${ROOT}/transactions/:id`]({ id }) {
      chain.keepTime()
      const found = chain.listEntries().filter(entry => entry.id === id)
      if (found.length === 0) throw failure(404, 'Not found')
      return { transactions: found.map(describeEntry) }
    },

    [`${ROOT}/contracts/results/logs`](query, _body, request) {
      chain.keepTime()
      const logs = chain
        .listEntries()
        .filter(({ timestamp }) => isWithin(timestamp, request))
        .flatMap(({ logs, timestamp }) =>
          logs.map((log, index) => ({ ...describeLog(log), timestamp, index })),
        )
      const isAsked = ({ topics }: { topics: string[] }) =>
        topics.every((topic, index) => !query[`topic${index}`] || query[`topic${index}`] === topic)
      return { logs: logs.filter(isAsked), links: { next: null } }
    },
    [`${ROOT}/contracts/results/0.0.:id`]: () => ({
      gas_consumed: 41_000,
      gas_limit: 62_400,
      gas_used: Number(TOKEN_GAS),
    }),
    [`POST ${ROOT}/contracts/call`](_query, body) {
      chain.keepTime()
      const { to, data, estimate } = body as { to: string; data: string; estimate: boolean }
      const balances = chain.getState().contracts.get(to)
      if (!balances) throw failure(400, 'CONTRACT_REVERT_EXECUTED')
      if (estimate) return { result: toHex(TOKEN_GAS) }
      if (data.startsWith('0x313ce567')) return { result: toHex(6n) }
      return { result: toHex(balances.get(`0x${data.slice(-40)}`) ?? 0n) }
    },

    [`${ROOT}/network/nodes`]: () => ({
      nodes: nodes.map(({ id, account, name }) => ({
        node_id: id,
        node_account_id: account,
        description: name,
        grpc_proxy_endpoint: { domain_name: `node-${id}.hedera.example`, port: 443 },
        // Much of it may want no rewards.
        stake: raw(60n * 10n ** 16n),
        stake_rewarded: raw(45n * 10n ** 16n - BigInt(id) * 10n ** 16n),
        max_stake: raw(45n * 10n ** 16n),
        reward_rate_start: 6849,
      })),
      links: { next: null },
    }),
    [`${ROOT}/network/exchangerate`]: () => ({ current_rate: RATE }),
    [`GET ${ROOT}/network/fees`]: () => ({
      fees: [{ gas: Number(GAS_PRICE), transaction_type: 'ContractCall' }],
    }),
  })
  return {
    ...service,
    async answer(request) {
      const isPrice = request.method === 'POST' && request.url.includes('/network/fees')
      if (isPrice) return priceTransaction(chain, request)
      return unquote(await service.answer(request))
    },
  }
}

async function priceTransaction(chain: HederaChain, request: Request): Promise<Response> {
  const transaction = openMessage(new Uint8Array(await request.arrayBuffer()))
  const signed = transaction.bytes(5)
  if (!signed) return failure(400, 'No transaction')
  return Response.json({ total: Number(chain.priceOf(readBody(readSigned(signed).body))) })
}

/** Numbers that JavaScript would round travel whole, as the real service sends them. */
const raw = (value: bigint) => `raw:${value}`
async function unquote(response: Response): Promise<Response> {
  const text = (await response.text()).replace(/"raw:(-?\d+)"/g, '$1')
  return new Response(text, { status: response.status, headers: response.headers })
}

const toHex = (value: bigint) => `0x${value.toString(16).padStart(64, '0')}`

const describeAccount = (holder: Holder) => ({
  account: holder.id,
  balance: { balance: raw(holder.coins), timestamp: holder.created },
  key: holder.key ? { _type: 'ED25519', key: holder.key } : null,
  evm_address: holder.evmAddress,
  deleted: holder.isDeleted,
  receiver_sig_required: holder.mustSign,
  staked_node_id: holder.stakedNodeId,
  staked_account_id: holder.stakedAccountId,
  pending_reward: raw(holder.reward),
  max_automatic_token_associations: holder.freeTokens,
  created_timestamp: holder.created,
})

const describeMoves = (moves: Entry['coins']) =>
  moves.map(({ account, amount }) => ({ account, amount: raw(amount), is_approval: false }))

const describeEntry = (entry: Entry) => ({
  consensus_timestamp: entry.timestamp,
  charged_tx_fee: raw(entry.fee),
  entity_id: entry.entity,
  memo_base64: Buffer.from(entry.memo).toString('base64'),
  name: entry.name,
  node: '0.0.3',
  nonce: 0,
  result: entry.result,
  transaction_hash: entry.hash,
  transaction_id: entry.id,
  transfers: describeMoves(entry.coins),
  token_transfers: entry.tokens.flatMap(({ token, moves }) =>
    describeMoves(moves).map(move => ({ token_id: token, ...move })),
  ),
  staking_reward_transfers: describeMoves(entry.rewards),
})

function describeLog({ contract, from, to, amount }: Log) {
  const topics = [TRANSFER, ...[from, to].map(address => `0x${address.slice(2).padStart(64, '0')}`)]
  return { address: contract, data: toHex(amount), topics }
}

const concerns = ({ id, coins, tokens }: Entry, account: string): boolean =>
  id.startsWith(`${account}-`) ||
  [...coins, ...tokens.flatMap(({ moves }) => moves)].some(move => move.account === account)

/** Times come as they are, or after "gte:" or "lt:". */
function isWithin(timestamp: string, { url }: Request): boolean {
  return new URL(url).searchParams.getAll('timestamp').every(limit => {
    const [, rule = 'eq', time = ''] = /^(?:(\w+):)?(.+)$/.exec(limit) ?? []
    if (rule === 'eq') return time === timestamp
    return rule === 'gte' ? Number(timestamp) >= Number(time) : Number(timestamp) < Number(time)
  })
}

function toPage(key: string, items: object[], query: Query, { url }: Request) {
  const start = Number(query.start ?? 0)
  const end = start + Math.min(Number(query.limit ?? PAGE_SIZE), PAGE_SIZE)
  const next = new URL(url).searchParams
  next.set('start', String(end))
  const path = `${ROOT}/${key}?${next}`
  return { [key]: items.slice(start, end), links: { next: end < items.length ? path : null } }
}

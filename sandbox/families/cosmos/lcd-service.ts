import { jsonService, type Query, type SandboxService } from '../../service.ts'
import { type CosmosChain, type Entry, EPOCH, Refusal } from './chain.ts'
import {
  type ChainEvent,
  MOST_ENTRIES,
  nameOf,
  retiredType,
  rewardOf,
  UNBONDING_TIME,
} from './messages.ts'

export type ValidatorFacts = { address: string; name: string; commission: string; tokens: bigint }

/** As nodes write what went wrong. */
const fail = (status: number, code: number, message: string) =>
  Response.json({ code, message, details: [] }, { status })

const minorVersion = ({ network }: CosmosChain) => Number(network.version.split('.')[1])

const pagination = { next_key: null, total: '0' }

/** The part of a node's REST service that the wallet uses, for each network under its name. */
export function createLcdService(
  chains: Map<string, CosmosChain>,
  validatorsOf: (id: string) => ValidatorFacts[],
): SandboxService {
  type Answer = (chain: CosmosChain, query: Query, body: unknown, request: Request) => unknown
  const answers: Record<string, Answer> = {
    '/cosmos/base/tendermint/v1beta1/blocks/latest': chain => {
      const { height = 0, time = new Date(), hash = '' } = chain.getBlock() ?? {}
      const header = { height: String(height), time: time.toISOString() }
      return { block_id: { hash }, block: { header } }
    },
    '/cosmos/base/tendermint/v1beta1/node_info': ({ network }) => ({
      default_node_info: { network: network.chainId },
      application_version: { cosmos_sdk_version: network.version },
    }),
    '/cosmos/base/node/v1beta1/config': ({ network }) => ({
      minimum_gas_price: `${network.minimumGasPrice}${network.denom}`,
    }),
    '/feemarket/v1/gas_price/:denom': ({ network }) => ({
      price: { denom: network.denom, amount: '0.005000000000000000' },
    }),
    '/osmosis/txfees/v1beta1/cur_eip_base_fee': () => ({ base_fee: '0.030000000000000000' }),
    '/injective/txfees/v1beta1/cur_eip_base_fee': () => ({ base_fee: { base_fee: '160000000' } }),
    '/cosmos/evm/feemarket/v1/base_fee': () => ({ base_fee: '40000000000.000000000000000000' }),
    '/cosmos/auth/v1beta1/params': () => ({ params: { max_memo_characters: '256' } }),
    '/cosmos/staking/v1beta1/params': () => ({
      params: { unbonding_time: `${UNBONDING_TIME / 1000}s`, max_entries: MOST_ENTRIES },
    }),

    '/cosmos/auth/v1beta1/accounts/:address': (chain, { address = '' }) => {
      const found = chain.state().accounts.get(address)
      if (!found) throw fail(404, 5, `account ${address} not found`)
      const base = {
        address,
        pub_key: null,
        account_number: String(found.number),
        sequence: String(found.sequence),
      }
      return chain.network.id === 'injective'
        ? {
            account: {
              '@type': '/injective.types.v1beta1.EthAccount',
              base_account: base,
              code_hash: '',
            },
          }
        : { account: { '@type': '/cosmos.auth.v1beta1.BaseAccount', ...base } }
    },
    '/cosmos/bank/v1beta1/balances/:address/by_denom': (chain, { address, denom = '' }) => ({
      balance: { denom, amount: String(chain.state().coins.get(`${address} ${denom}`) ?? 0n) },
    }),

    '/cosmos/staking/v1beta1/validators': ({ network }) => ({
      validators: validatorsOf(network.id).map(describeValidator),
      pagination,
    }),
    '/cosmos/staking/v1beta1/delegators/:address/validators': (chain, { address }) => {
      const own = listStakes(chain, address).map(({ validator }) => validator)
      const found = validatorsOf(chain.network.id).filter(one => own.includes(one.address))
      return { validators: found.map(describeValidator), pagination }
    },
    '/cosmos/staking/v1beta1/delegations/:address': (chain, { address }) => ({
      delegation_responses: listStakes(chain, address).map(({ validator, amount }) => ({
        delegation: { delegator_address: address, validator_address: validator },
        balance: { denom: chain.network.denom, amount: String(amount) },
      })),
      pagination,
    }),
    '/cosmos/staking/v1beta1/delegators/:address/unbonding_delegations': (chain, { address }) => ({
      unbonding_responses: chain
        .state()
        .unbondings.filter(({ delegator }) => delegator === address)
        .map(({ validator, amount, completion, height }) => ({
          validator_address: validator,
          entries: [
            {
              creation_height: String(height),
              completion_time: new Date(completion).toISOString(),
              initial_balance: String(amount),
              balance: String(amount),
            },
          ],
        })),
      pagination,
    }),
    '/cosmos/staking/v1beta1/delegators/:address/redelegations': (chain, { address }) => ({
      redelegation_responses: chain
        .state()
        .moves.filter(({ delegator }) => delegator === address)
        .map(({ source, target, amount, completion }) => ({
          redelegation: { validator_src_address: source, validator_dst_address: target },
          entries: [
            {
              redelegation_entry: { completion_time: new Date(completion).toISOString() },
              balance: String(amount),
            },
          ],
        })),
      pagination,
    }),
    '/cosmos/distribution/v1beta1/delegators/:address/rewards': (chain, { address }) => ({
      rewards: listStakes(chain, address).map(stake => {
        const { denom, amount } = rewardOf(stake, chain.network)
        return {
          validator_address: stake.validator,
          reward: amount === '0' ? [] : [{ denom, amount: `${amount}.740000000000000000` }],
        }
      }),
    }),

    '/cosmos/tx/v1beta1/simulate': async (chain, _query, body) => {
      const transaction = await decode(chain, body)
      try {
        const used = chain.simulate(transaction)
        return { gas_info: { gas_wanted: '0', gas_used: String(used) } }
      } catch (thrown) {
        if (!(thrown instanceof Refusal)) throw thrown
        return fail(500, 2, `${thrown.message} with gas used: '31337'`)
      }
    },
    'GET /cosmos/tx/v1beta1/txs/:hash': (chain, { hash = '' }) => {
      const entry = chain.findEntry(hash)
      if (!entry) throw fail(404, 5, `tx not found: ${hash}`)
      return { tx_response: describeEntry(entry, minorVersion(chain)) }
    },
    'POST /cosmos/tx/v1beta1/txs': async (chain, _query, body) => {
      const transaction = await decode(chain, body)
      const { hash: txhash } = transaction
      try {
        chain.submit(transaction)
        return { tx_response: { txhash, code: 0, codespace: '', raw_log: '' } }
      } catch (thrown) {
        if (!(thrown instanceof Refusal)) throw thrown
        const { code, message: raw_log } = thrown
        return { tx_response: { txhash, code, codespace: 'sdk', raw_log } }
      }
    },
    'GET /cosmos/tx/v1beta1/txs': (chain, _query, _body, request) =>
      search(chain, new URL(request.url).searchParams),

    '/babylon/epoching/v1/current_epoch': chain => {
      const { height = 0 } = chain.getBlock() ?? {}
      const epoch = Math.max(1, Math.ceil(height / EPOCH))
      return { current_epoch: String(epoch), epoch_boundary: String(epoch * EPOCH) }
    },
    '/babylon/epoching/v1/epochs/:epoch/messages': chain => ({
      msgs: chain.state().queue.map(message => ({
        tx_id: '',
        msg_type: `cosmos.staking.v1beta1.${nameOf(message)}`,
        msg: writeQueued(message.msg),
      })),
      pagination,
    }),
  }

  const routes = Object.entries(answers).map(([path, answer]) => {
    const [method, own] = path.startsWith('/') ? ['', path] : path.split(' ')
    const route = (query: Query, body: unknown, request: Request) => {
      const chain = chains.get(query.network ?? '')
      if (!chain) throw fail(404, 5, 'no such network')
      chain.keepTime()
      return answer(chain, query, body, request)
    }
    return [`${method ? `${method} ` : ''}/:network${own}`, route] as const
  })
  return jsonService('cosmos-lcd', Object.fromEntries(routes))
}

async function decode({ network }: CosmosChain, body: unknown) {
  const { readTransaction } = await import('./read-transaction.ts')
  const { tx_bytes } = body as { tx_bytes: string }
  return readTransaction(Uint8Array.from(Buffer.from(tx_bytes, 'base64')), network)
}

const listStakes = (chain: CosmosChain, address: string | undefined) =>
  chain.state().stakes.filter(({ delegator }) => delegator === address)

const describeValidator = ({ address, name, commission, tokens }: ValidatorFacts) => ({
  operator_address: address,
  status: 'BOND_STATUS_BONDED',
  jailed: false,
  tokens: String(tokens),
  description: { moniker: name },
  commission: { commission_rates: { rate: commission } },
})

/** `delegator_address:"bbn1…" amount:<denom:"ubbn" amount:"5" > ` */
const writeQueued = (fields = {}): string =>
  Object.entries(fields)
    .map(([name, value]) =>
      typeof value === 'string'
        ? `${name}:${JSON.stringify(value)} `
        : `${name}:<${writeQueued(value as object)}> `,
    )
    .join('')

/** Each generation of nodes takes its own questions. */
function search(chain: CosmosChain, params: URLSearchParams) {
  const version = minorVersion(chain)
  const conditions =
    version < 50 ? params.getAll('events') : (params.get('query') ?? '').split(' AND ')
  const [event = ''] = conditions
  if (!event) return fail(400, 3, 'must declare at least one event to search')
  if (version < 50 && !conditions.every(condition => /^\w+\.\w+=\S+$/.test(condition))) {
    return fail(400, 3, 'invalid event')
  }
  const [, type, key, value] = /^(\w+)\.(\w+)='(.+)'$/.exec(event) ?? []
  const least = Number(/>=(\d+)$/.exec(conditions[1] ?? '')?.[1] ?? 0)
  const found = chain
    .listEntries()
    .filter(({ height }) => height >= least)
    .filter(({ feeEvents, events }) =>
      [feeEvents, ...events]
        .flat()
        .some(
          one =>
            one.type === type &&
            one.attributes.some(([name, content]) => name === key && content === value),
        ),
    )
  const size = Number(params.get(version < 46 ? 'pagination.limit' : 'limit') ?? 100)
  const page =
    version < 46
      ? Number(params.get('pagination.offset') ?? 0) / size + 1
      : Number(params.get('page') ?? 1)
  const pages = Math.max(1, Math.ceil(found.length / size))
  if (page > pages) {
    return fail(500, 2, `page should be within [1, ${pages}] range, given ${page}`)
  }
  const shown = found.slice((page - 1) * size, page * size)
  if (shown.some(({ messages }) => messages[0]?.['@type'] === retiredType)) {
    return fail(500, 2, `unable to resolve type URL ${retiredType}: tx parse error`)
  }
  const total = String(found.length)
  return {
    txs: [],
    tx_responses: shown.map(entry => describeEntry(entry, version)),
    ...(version < 46 ? { pagination: { next_key: null, total } } : { pagination: null, total }),
  }
}

function describeEntry(entry: Entry, version: number) {
  const { hash, height, time, messages, memo, fee, sequence, key } = entry
  const { events, feeEvents, failure } = entry
  const encode = (text: string) => (version < 47 ? Buffer.from(text).toString('base64') : text)
  const write = ({ type, attributes }: ChainEvent, more: [string, string][] = []) => ({
    type,
    attributes: [...attributes, ...more].map(([key, value]) => ({
      key: encode(key),
      value: encode(value),
      index: true,
    })),
  })
  const isMarked = version >= 50
  return {
    height: String(height),
    txhash: hash,
    codespace: failure ? 'sdk' : '',
    code: failure?.code ?? 0,
    raw_log: failure?.message ?? '',
    logs: isMarked || failure ? [] : events.map(list => ({ msg_index: 0, events: join(list) })),
    events: [
      ...feeEvents.map(event => write(event)),
      ...events.flatMap((list, index) =>
        list.map(event => write(event, isMarked ? [['msg_index', String(index)]] : [])),
      ),
    ],
    timestamp: time.toISOString(),
    tx: {
      '@type': '/cosmos.tx.v1beta1.Tx',
      body: { messages, memo },
      auth_info: {
        signer_infos: [{ public_key: key ?? null, sequence: String(sequence) }],
        fee: { amount: fee, gas_limit: String(entry.gasLimit), payer: '', granter: '' },
      },
    },
  }
}

/** In `logs`, all movements of a kind stand in one event. */
function join(events: ChainEvent[]) {
  const types = [...new Set(events.map(({ type }) => type))]
  return types.map(type => ({
    type,
    attributes: events
      .filter(event => event.type === type)
      .flatMap(({ attributes }) => attributes.map(([key, value]) => ({ key, value }))),
  }))
}

import { TronWeb, utils } from 'tronweb'
import { type JsonRoutes, jsonService, type Query, type SandboxService } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import type { Block, Entry, TronChain } from './chain.ts'
import { addressAt } from './keys.ts'
import { readCall } from './read-transaction.ts'
import { moveToken, Refusal } from './run-contract.ts'
import { FREE_BANDWIDTH, getLimit, getReward, prices, sumLent, type TronAccount } from './state.ts'

export type Witness = { address: string; url: string; votes: number }

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2

const { toHex, fromHex } = TronWeb.address
const toHexText = (text: string) => Buffer.from(text).toString('hex')
const toBase58 = (address: unknown) => fromHex(String(address))

/** The part of a node's interface, and of its indexer's, that the wallet uses. */
export function createNodeService(chain: TronChain, witnesses: Witness[]): SandboxService {
  const listBlockEntries = (height: number) =>
    chain.listEntries().filter(entry => entry.height === height)
  const getAccount = (address: unknown) => chain.state().accounts.get(toBase58(address))

  const routes: JsonRoutes = {
    '/wallet/getnowblock': () => describeBlock(chain.getBlock()),
    '/wallet/getblockbynum': (_query, body) => {
      const { num } = read(body)
      const entries = listBlockEntries(num).map(describeEntry)
      const transactions = entries.map(({ txID, ret, raw_data }) => ({ txID, ret, raw_data }))
      return {
        ...describeBlock(chain.getBlock(num)),
        ...(transactions.length > 0 && { transactions }),
      }
    },
    '/wallet/gettransactioninfobyblocknum': (_query, body) =>
      listBlockEntries(read(body).num).map(describeReceipt),
    '/wallet/getchainparameters': () => ({
      chainParameter: Object.entries(prices).map(([key, value]) => ({ key, value })),
    }),
    '/wallet/getaccountresource': ({ address }, body) => {
      const account = getAccount(address ?? read(body).address)
      return account ? describeResources(account) : {}
    },
    '/wallet/getdelegatedresourcev2': (_query, body) => {
      const { fromAddress, toAddress } = body as Record<string, string>
      const lent =
        getAccount(fromAddress)?.lent.filter(({ to }) => to === toBase58(toAddress)) ?? []
      return {
        delegatedResource: lent.map(({ resource, amount }) => ({
          [`frozen_balance_for_${resource.toLowerCase()}`]: amount,
        })),
      }
    },
    '/wallet/getReward': ({ address }, body) => {
      const account = getAccount(address ?? read(body).address)
      return { reward: account ? getReward(account) : 0 }
    },
    '/wallet/listwitnesses': ({ visible }) => ({
      witnesses: witnesses.map(({ address, url, votes }, index) => ({
        address: visible ? address : toHex(address).toLowerCase(),
        voteCount: votes,
        url,
        ...(index < 27 && { isJobs: true }),
      })),
    }),
    '/wallet/getassetissuebyid': (_query, body) => {
      const id = read(body).value
      const isKnown = [...chain.state().accounts.values()].some(({ assets }) => assets.has(id))
      return isKnown ? { id, precision: 6 } : {}
    },
    '/wallet/triggerconstantcontract': (_query, body) => call(chain, read(body)),
    '/wallet/broadcasthex': (_query, body) => broadcast(chain, read(body).transaction),
    '/wallet/gettransactionbyid': (_query, body) => {
      const entry = chain.findEntry(read(body).value)
      return entry ? { txID: entry.transaction.hash, raw_data: entry.transaction.json } : {}
    },
    '/wallet/gettransactioninfobyid': (_query, body) => {
      const entry = chain.findEntry(read(body).value)
      return entry?.height ? describeReceipt(entry) : {}
    },

    '/v1/accounts/:address': ({ address = '' }) => {
      const account = getAccount(address)
      return list(account ? [describeAccount(chain, address, account)] : [])
    },
    // It also has what contracts have sent to the address, in another form.
    '/v1/accounts/:address/transactions': query => {
      const isOwn = ({ transaction: { value } }: Entry) =>
        [value.owner_address, value.to_address].includes(query.address)
      const describe = (entry: Entry) => [
        ...(isOwn(entry) ? [describeEntry(entry)] : []),
        ...(isPaidByContract(entry, query) ? [describeContractPayment(entry)] : []),
      ]
      const found = chain.listEntries().filter(entry => describe(entry).length > 0)
      return page(found, query, describe)
    },
    '/v1/accounts/:address/transactions/trc20': query => {
      const isOwn = ({ transaction: { value, call }, effects }: Entry) =>
        !effects.failure && call && [value.owner_address, call.to].includes(query.address ?? '')
      return page(chain.listEntries().filter(isOwn), query, describeTransfer)
    },
    '/v1/accounts/:address/internal-transactions': query =>
      page(
        chain.listEntries().filter(entry => isPaidByContract(entry, query)),
        query,
        describeContractPayment,
      ),
  }
  const service = jsonService('tron', routes)
  return {
    ...service,
    answer(request) {
      chain.keepTime()
      return service.answer(request)
    },
  }
}

type Body = {
  num: number
  address: string
  value: string
  transaction: string
  owner_address: string
  contract_address: string
  function_selector: string
  parameter: string
}
const read = (body: unknown) => body as Body

const describeBlock = (block: Block | undefined) =>
  block
    ? {
        blockID: block.id,
        block_header: { raw_data: { number: block.height, timestamp: block.time } },
      }
    : {}

/** Zeros are left out. */
function describeResources(account: TronAccount) {
  const { used } = account
  const figures = {
    freeNetUsed: used.free,
    freeNetLimit: FREE_BANDWIDTH,
    NetUsed: used.BANDWIDTH,
    NetLimit: getLimit(account, 'BANDWIDTH'),
    EnergyUsed: used.ENERGY,
    EnergyLimit: getLimit(account, 'ENERGY'),
  }
  return Object.fromEntries(Object.entries(figures).filter(([, value]) => value > 0))
}

function describeAccount(chain: TronChain, address: string, account: TronAccount) {
  const { balance, staked, lent, unstaking, votes, claimedAt, assets } = account
  const trc20 = [...chain.state().tokens].flatMap(([contract, balances]) => {
    const amount = balances.get(address) ?? 0n
    return amount > 0n ? [{ [contract]: String(amount) }] : []
  })
  return {
    address: toHex(address).toLowerCase(),
    balance,
    frozenV2: [
      { ...(staked.BANDWIDTH > 0 && { amount: staked.BANDWIDTH }) },
      { type: 'ENERGY', ...(staked.ENERGY > 0 && { amount: staked.ENERGY }) },
      { type: 'TRON_POWER' },
    ],
    delegated_frozenV2_balance_for_bandwidth: sumLent(lent, 'BANDWIDTH'),
    account_resource: { delegated_frozenV2_balance_for_energy: sumLent(lent, 'ENERGY') },
    unfrozenV2: unstaking.map(({ resource, amount, freeAt }) => ({
      ...(resource === 'ENERGY' && { type: resource }),
      unfreeze_amount: amount,
      unfreeze_expire_time: freeAt,
    })),
    votes: votes.map(vote => ({ vote_address: vote.address, vote_count: vote.count })),
    ...(claimedAt && { latest_withdraw_time: claimedAt }),
    assetV2: [...assets].map(([key, value]) => ({ key, value })),
    trc20,
  }
}

/** Tries a call. Tokens know two of them. */
function call(chain: TronChain, order: Body) {
  const { owner_address, contract_address, function_selector: name, parameter } = order
  const contract = toBase58(contract_address)
  const state = structuredClone(chain.state())
  const answerNumber = (number: bigint) => {
    const words = [number.toString(16).padStart(64, '0')]
    return { result: { result: true }, energy_used: 935, constant_result: words }
  }
  if (name === 'decimals()') return answerNumber(6n)
  if (name === 'balanceOf(address)') {
    const owner = fromHex(`41${parameter.slice(-40)}`)
    return answerNumber(state.tokens.get(contract)?.get(owner) ?? 0n)
  }
  const effects = moveToken(state, contract, toBase58(owner_address), readCall(parameter))
  return {
    result: {
      result: true,
      ...(effects.failure && { message: toHexText('REVERT opcode executed') }),
    },
    energy_used: effects.energy,
    constant_result: [],
    transaction: { ret: [effects.failure ? { ret: 'FAILED' } : {}] },
  }
}

/** A refusal is an answer like any other. */
function broadcast(chain: TronChain, transaction: string) {
  const { raw, signature } = readSigned(Buffer.from(transaction, 'hex'))
  try {
    return {
      result: true,
      txid: chain.submit(raw, signature, transaction.length / 2),
      code: 'SUCCESS',
    }
  } catch (thrown) {
    if (!(thrown instanceof Refusal)) throw thrown
    return { code: thrown.code, txid: hashOf(raw), message: toHexText(thrown.message) }
  }
}

function readSigned(bytes: Buffer) {
  const signed = TronWebProto.Transaction.deserializeBinary(bytes)
  const [signature = new Uint8Array()] = signed.getSignatureList_asU8()
  return {
    raw: Buffer.from(signed.getRawData().serializeBinary()).toString('hex'),
    signature: Buffer.from(signature).toString('hex'),
  }
}

function describeEntry({ transaction, effects, fee, height, time }: Entry) {
  const { failure = 'SUCCESS', energy = 0 } = effects
  return {
    txID: transaction.hash,
    ret: [{ contractRet: failure, fee }],
    blockNumber: height,
    block_timestamp: time,
    energy_usage_total: energy,
    raw_data: transaction.json,
  }
}

function describeReceipt({ transaction, effects, fee, height, time }: Entry) {
  const { failure, withdraw_amount, withdraw_expire_amount } = effects
  return {
    id: transaction.hash,
    fee,
    blockNumber: height,
    blockTimeStamp: time,
    ...(failure && { result: 'FAILED' }),
    receipt: { result: failure ?? 'SUCCESS' },
    log: failure ? [] : listLogs(transaction),
    withdraw_amount,
    withdraw_expire_amount,
  }
}

/** Contracts announce transfers of tokens as those of Ethereum do. */
function listLogs({ value, call }: Entry['transaction']) {
  if (!call) return []
  const shorten = (address: unknown) => toHex(String(address)).slice(2).toLowerCase()
  const write = (hex: string) => hex.padStart(64, '0')
  return [
    {
      address: shorten(value.contract_address),
      topics: [
        utils.ethersUtils.id('Transfer(address,address,uint256)').slice(2),
        write(shorten(value.owner_address)),
        write(shorten(call.to)),
      ],
      data: write(call.amount.toString(16)),
    },
  ]
}

/** A token of which the indexer knows nothing. */
export const obscureToken = addressAt(60)

function describeTransfer({ transaction, time }: Entry) {
  const { hash, value, call } = transaction
  return {
    transaction_id: hash,
    token_info: value.contract_address === obscureToken ? {} : { address: value.contract_address },
    block_timestamp: time,
    from: value.owner_address,
    to: call?.to,
    type: 'Transfer',
    value: String(call?.amount),
  }
}

const isPaidByContract = ({ effects }: Entry, { address }: Query): boolean =>
  !!effects.paid && effects.paid.to === address

/** Also what was taken back: indexers do not always tell. */
function describeContractPayment({ transaction, effects, time }: Entry) {
  const { from = '', to = '', amount } = effects.paid ?? {}
  return {
    internal_tx_id: hashOf(`${transaction.hash} 0`),
    tx_id: transaction.hash,
    block_timestamp: time,
    from_address: toHex(from).toLowerCase(),
    to_address: toHex(to).toLowerCase(),
    data: { note: toHexText('call'), rejected: false, call_value: { _: amount } },
  }
}

const list = (data: object[], meta = {}) => ({ data, success: true, meta })

function page(
  entries: Entry[],
  { order_by: order, min_timestamp: since = '0', fingerprint = '0' }: Query,
  describe: (entry: Entry) => object | object[],
) {
  const found = entries.filter(({ time }) => time >= Number(since))
  if (order === 'block_timestamp,desc') found.reverse()
  const start = Number(fingerprint)
  const end = start + PAGE_SIZE
  const isLast = end >= found.length
  return list(found.slice(start, end).flatMap(describe), isLast ? {} : { fingerprint: String(end) })
}

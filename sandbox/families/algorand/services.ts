import { base64 } from '@scure/base'
import { failure, jsonService, type SandboxService } from '../../service.ts'
import { type AlgorandChain, type Entry, getReserve, MIN_FEE } from './chain.ts'

/** Fewer than anybody asks for: a short page is not the last one. */
const PAGE_SIZE = 2

type Assets = ReadonlyMap<string, { decimals: number; name: string }>

/** The part of a node's REST service that the wallet uses. */
export function createNodeService(chain: AlgorandChain, assets: Assets): SandboxService {
  const node = jsonService('algorand-node', {
    '/v2/accounts/:address'({ address = '' }) {
      const round = chain.keepTime()
      const holder = chain.getHolder(address)
      return {
        address,
        round,
        amount: Number(holder.coins + holder.rewards),
        'amount-without-pending-rewards': Number(holder.coins),
        'pending-rewards': Number(holder.rewards),
        'min-balance': Number(getReserve(holder)),
        assets: [...holder.assets].map(([id, amount]) => describeHolding(id, amount)),
        ...(holder.owner && { 'auth-addr': holder.owner }),
      }
    },

    '/v2/accounts/:address/assets/:id'({ address = '', id = '' }) {
      const round = chain.keepTime()
      const amount = chain.getHolder(address).assets.get(id)
      return amount === undefined
        ? failure(404, 'account asset info not found')
        : { round, 'asset-holding': describeHolding(id, amount) }
    },

    '/v2/assets/:id'({ id = '' }) {
      const params = assets.get(id)
      return params ? { index: Number(id), params } : failure(404, 'asset does not exist')
    },

    '/v2/transactions/params': () => ({
      'last-round': chain.keepTime(),
      'genesis-id': 'mainnet-v1.0',
      'genesis-hash': 'wGHE2Pwdvd7S12BL5FaOP20EGYesN73ktiC1qzkkit8=',
      'min-fee': Number(MIN_FEE),
      fee: 0,
    }),

    '/v2/transactions/pending/:id'({ id = '' }) {
      chain.keepTime()
      const entry = chain.listEntries().find(one => one.id === id)
      if (entry) return { 'pool-error': '', 'confirmed-round': entry.round }
      return chain.findWaiting(id) ? { 'pool-error': '' } : failure(404, 'could not find it')
    },
  })
  return {
    ...node,
    async answer(request) {
      if (request.method !== 'POST') return node.answer(request)
      try {
        const txId = chain.submit(new Uint8Array(await request.arrayBuffer()))
        return Response.json({ txId })
      } catch (error) {
        return failure(400, `TransactionPool.Remember: ${(error as Error).message}`)
      }
    },
  }
}

const describeHolding = (id: string, amount: bigint) => ({
  'asset-id': Number(id),
  amount: Number(amount),
  'is-frozen': false,
})

/** The part of an indexer's REST service that the wallet uses. */
export function createIndexerService(chain: AlgorandChain): SandboxService {
  return jsonService('algorand-indexer', {
    '/health': () => ({ round: chain.keepTime(), 'db-available': true }),

    '/v2/blocks/:round'({ round = '' }) {
      const timestamp = Math.floor(chain.timeOf(Number(round)).getTime() / 1000)
      return {
        round: Number(round),
        timestamp,
        'previous-block-hash': `after ${round}`,
        'genesis-id': 'mainnet-v1.0',
      }
    },

    '/v2/accounts/:address/transactions'({ address = '', 'min-round': least = '0', next = '0' }) {
      chain.keepTime()
      const start = Number(next)
      const own = chain
        .listEntries()
        .filter(({ transaction, round }) => {
          const { receiver } = transaction.payment ?? transaction.assetTransfer ?? {}
          const isMeant = [transaction.sender, receiver].some(one => String(one) === address)
          return isMeant && round >= Number(least)
        })
        .toReversed()
      const page = own.slice(start, start + PAGE_SIZE)
      return {
        'current-round': chain.keepTime(),
        transactions: page.map(describeEntry),
        // Only an empty page names no other.
        ...(page.length > 0 && { 'next-token': String(start + page.length) }),
      }
    },

    '/v2/transactions/:id'({ id = '' }) {
      chain.keepTime()
      const entry = chain.listEntries().find(one => one.id === id)
      return entry ? { transaction: describeEntry(entry) } : failure(404, 'no transaction found')
    },
  })
}

function describeEntry({ id, transaction, round, time, ...rewards }: Entry) {
  const { type, sender, fee, note, payment, assetTransfer } = transaction
  return {
    id,
    'tx-type': type,
    sender: String(sender),
    fee: Number(fee),
    ...(note.length > 0 && { note: base64.encode(note) }),
    'confirmed-round': round,
    'round-time': Math.floor(time.getTime() / 1000),
    'sender-rewards': Number(rewards.senderRewards),
    'receiver-rewards': Number(rewards.receiverRewards),
    'close-rewards': 0,
    ...(payment && {
      'payment-transaction': {
        receiver: String(payment.receiver),
        amount: Number(payment.amount),
        'close-amount': 0,
      },
    }),
    ...(assetTransfer && {
      'asset-transfer-transaction': {
        'asset-id': Number(assetTransfer.assetIndex),
        receiver: String(assetTransfer.receiver),
        amount: Number(assetTransfer.amount),
        'close-amount': 0,
      },
    }),
  }
}

import { GrpcTypes } from '@mysten/sui/grpc'
import { normalizeStructTag, toBase58 } from '@mysten/sui/utils'
import type { SandboxService } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import { answerGrpc, type GrpcHandlers } from './grpc-web.ts'
import { type Owned, STAKED_SUI, SUI, writeContents, writeObject } from './holdings.ts'
import { resolveTransaction } from './resolve-transaction.ts'
import { findRateObject, getRate, pools } from './staking-pools.ts'
import { type Checkpoint, type SuiChain, toTimestamp } from './sui-chain.ts'
import { bridgedUsdc, usdc } from './tokens.ts'

const tokens = [usdc, bridgedUsdc]

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2
const chainId = toBase58(Buffer.from(hashOf('sandbox of Sui'), 'hex'))

/** The part of a node's gRPC interface that the wallet and its library use. */
export function createNodeService(chain: SuiChain): SandboxService {
  const handlers: GrpcHandlers = {
    GetServiceInfo: () => ({ chainId, chain: 'mainnet', epoch: chain.getEpoch() }),

    GetEpoch: () => ({
      epoch: {
        epoch: chain.getEpoch(),
        referenceGasPrice: 750n,
        systemState: describeSystem(chain.getEpoch()),
      },
    }),

    GetCheckpoint({ checkpointId }) {
      const height =
        checkpointId.oneofKind === 'sequenceNumber'
          ? Number(checkpointId.sequenceNumber)
          : undefined
      const found = chain.getCheckpoint(height)
      if (!found) throw new Error('not found')
      return { checkpoint: describeCheckpoint(found, chain.getCheckpoint(found.height - 1)) }
    },

    GetBalance: ({ owner, coinType = SUI }) => ({
      balance: getBalance(chain, owner ?? '', normalizeStructTag(coinType)),
    }),

    ListBalances({ owner = '' }) {
      const keys = [...chain.getHoldings().sumUp().keys()].filter(key => key.startsWith(owner))
      const types = keys.map(key => key.split(' ')[1] as string)
      return { balances: types.map(type => getBalance(chain, owner, type)) }
    },

    GetCoinInfo({ coinType = '' }) {
      const type = normalizeStructTag(coinType)
      const token = tokens.find(one => normalizeStructTag(one.contractAddress) === type)
      const decimals = token?.units[0]?.magnitude
      return { coinType: type, ...(token && { metadata: { id: `0x${'1'.repeat(64)}`, decimals } }) }
    },

    ListOwnedObjects({ owner = '', objectType = '', pageToken }) {
      const coinType = /^0x0*2::coin::Coin<(.+)>$/.exec(objectType)?.[1] ?? objectType
      const start = pageToken?.[0] ?? 0
      const all = chain.getHoldings().list(owner, normalizeStructTag(coinType))
      const end = start + PAGE_SIZE
      return {
        objects: all.slice(start, end).map(describeObject),
        ...(end < all.length && { nextPageToken: Uint8Array.of(end) }),
      }
    },

    BatchGetObjects: ({ requests }) => ({
      objects: requests.map(({ objectId = '' }) => {
        const owned = chain.getHoldings().objects.get(objectId)
        if (owned) {
          const object = { ...describeObject(owned), bcs: { value: writeObject(owned) } }
          return { result: { oneofKind: 'object', object } }
        }
        const content = findRateObject(objectId, chain.getEpoch())
        const error = { code: 5, message: 'not found', details: [] }
        if (!content) return { result: { oneofKind: 'error', error } }
        const object = {
          objectId,
          version: 1n,
          contents: { value: content },
          objectType: '0x2::a::B',
        }
        return { result: { oneofKind: 'object', object } }
      }),
    }),

    /** A stream. Its cursors are places in the whole list. */
    ListTransactions({ filter, startCheckpoint = 0n, options }) {
      const predicate = filter?.terms[0]?.literals[0]?.predicate
      const address =
        predicate?.oneofKind === 'affectedAddress' ? predicate.affectedAddress.address : undefined
      const before = options?.before ? Buffer.from(options.before).readUInt32BE() : Infinity
      const found = chain
        .listTransactions()
        .map((transaction, place) => ({ transaction, place }))
        .filter(({ place, transaction }) => {
          const { checkpoint = 0n, balanceChanges } = transaction
          const isAffected = balanceChanges.some(one => one.address === address)
          return place < before && checkpoint >= startCheckpoint && isAffected
        })
        .reverse()
      const hasMore = found.length > PAGE_SIZE
      const { ITEM_LIMIT, LEDGER_TIP } = GrpcTypes.QueryEndReason
      return [
        ...found.slice(0, PAGE_SIZE).map(({ transaction, place }) => {
          const cursor = Buffer.alloc(4)
          cursor.writeUInt32BE(place)
          return { transaction, watermark: { cursor } }
        }),
        { end: { reason: hasMore ? ITEM_LIMIT : LEDGER_TIP } },
      ]
    },

    GetTransaction: ({ digest }) => ({ transaction: chain.findTransaction(digest) }),

    SimulateTransaction: ({ transaction }) => ({
      transaction: transaction?.bcs?.value
        ? chain.simulate(transaction.bcs.value)
        : resolveTransaction(transaction ?? {}, chain),
    }),

    ExecuteTransaction: async ({ transaction, signatures }) => ({
      transaction: await chain.execute(
        transaction?.bcs?.value ?? new Uint8Array(),
        Buffer.from(signatures[0]?.bcs?.value ?? []).toString('base64'),
      ),
    }),
  }

  return {
    name: 'sui',
    answer(request) {
      chain.keepTime()
      return answerGrpc(request, handlers)
    },
  }
}

function getBalance(chain: SuiChain, owner: string, coinType: string) {
  const holdings = chain.getHoldings()
  const coinBalance = holdings.list(owner, coinType).reduce((sum, { value }) => sum + value, 0n)
  const addressBalance = holdings.getFunds(owner, coinType)
  return { coinType, coinBalance, addressBalance, balance: coinBalance + addressBalance }
}

function describeObject(owned: Owned) {
  const { id, version, digest, owner, type, value } = owned
  const address = { kind: GrpcTypes.Owner_OwnerKind.ADDRESS, address: owner }
  const common = { objectId: id, version, digest, owner: address }
  if (type !== STAKED_SUI)
    return { ...common, objectType: `0x2::coin::Coin<${type}>`, balance: value }
  return { ...common, objectType: type, contents: { value: writeContents(owned) } }
}

function describeCheckpoint(found: Checkpoint, parent: Checkpoint | undefined) {
  const { height, digest, time, transactions } = found
  return {
    sequenceNumber: BigInt(height),
    digest,
    summary: { timestamp: toTimestamp(time), ...(parent && { previousDigest: parent.digest }) },
    transactions,
  }
}

const describeSystem = (epoch: bigint) => ({
  epoch,
  protocolVersion: 100n,
  epochStartTimestampMs: BigInt(Date.now()),
  validators: {
    activeValidators: pools.map(pool => ({
      name: pool.name,
      address: pool.validator,
      description: `Validator of the sandbox`,
      commissionRate: pool.commission,
      stakingPool: {
        id: pool.id,
        activationEpoch: 900n,
        // Both in proportion, as the chain has them.
        suiBalance: pool.suiBalance,
        poolTokenBalance: (pool.suiBalance * 10n ** 15n) / getRate(pool, epoch).suiAmount,
        exchangeRates: { id: pool.ratesId, size: epoch },
      },
    })),
  },
})

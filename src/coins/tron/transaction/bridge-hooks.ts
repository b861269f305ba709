import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { GenericBridgeHooks, OptimisticChanges } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { getTronResources, readTronResources, type TronAccount } from '../account.ts'
import type { TronTransaction } from '../transaction.ts'

/** Tokens that are no contracts have a number, which ends their id. */
const TRC10 = 'tron/trc10/'

export const tronBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({
    mode: 'send',
    familySpecificData: { resource: null, duration: 3, votes: [] },
  }),
  modes: {
    freeze: ['FREEZE', 'spent'],
    unfreeze: ['UNFREEZE', 'kept'],
    vote: ['VOTE', 'none'],
    withdrawExpireUnfreeze: ['WITHDRAW_EXPIRE_UNFREEZE', 'none'],
    unDelegateResource: ['UNDELEGATE_RESOURCE', 'kept'],
    legacyUnfreeze: ['LEGACY_UNFREEZE', 'none'],
  },
  feeAmounts: ['feeLimit'],
  buildIntentData: ({ familySpecificData = {} }: TronTransaction, { pendingOperations }) => {
    const { resource, votes } = familySpecificData
    return { type: 'tron', resource, votes, waitingBytes: countWaitingBytes(pendingOperations) }
  },
  describeOptimisticOperation: (mode, _account, transaction: TronTransaction) =>
    describe(mode, transaction),

  getTokenFromAsset: async ({ type, assetReference = '' }) =>
    type === 'trc10'
      ? getCryptoAssetsStore().findTokenById(TRC10 + assetReference)
      : getCryptoAssetsStore().findTokenByAddressInCurrency(assetReference, 'tron'),
  getAssetFromToken: ({ id, tokenType, contractAddress }) => ({
    type: tokenType,
    assetReference: id.startsWith(TRC10) ? id.slice(TRC10.length) : contractAddress,
  }),

  // What older versions stored has payments that were taken back.
  syncVersion: '1',
  buildAccountShape(account, { type: _type, ...told }): Partial<TronAccount> {
    const known = account && getTronResources(account)
    const resources = { unwithdrawnReward: 0n, ...known, ...told }
    return 'bandwidth' in resources ? { tronResources: readTronResources(resources) } : {}
  },
}

/** What comes free each day is enough for two plain payments. Anything else may be twice as long. */
function countWaitingBytes(waiting: Operation[]): number {
  const isPlain = ({ type, extra }: Operation) =>
    type === 'OUT' && !(extra as { memo?: string }).memo
  return waiting.reduce((sum, operation) => sum + (isPlain(operation) ? 280 : 530), 0)
}

/** As the history will have it. */
function describe(mode: string, transaction: TronTransaction): OptimisticChanges | undefined {
  const { recipient, familySpecificData: { votes } = {} } = transaction
  const amount = transaction.amount.toFixed()
  switch (mode) {
    case 'freeze':
      return { extra: { frozenAmount: amount } }
    case 'unfreeze':
      return { extra: { unfreezeAmount: amount } }
    case 'unDelegateResource':
      return { extra: { unDelegatedAmount: amount, receiverAddress: recipient } }
    case 'vote':
      return { extra: { votes } }
    default:
      return undefined
  }
}

import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks, OptimisticChanges } from '#core/model/coin-api.ts'
import { getHederaResources, readHederaResources } from '../account.ts'
import { nameTokenPayments } from '../history/contract-tokens.ts'
import { fetchAccountIds, isKeyOfAccount } from '../node/accounts.ts'
import type { HederaTransaction } from '../transaction.ts'

export const hederaBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  // All coins of the account are staked, and none is locked.
  modes: {
    delegate: ['DELEGATE', 'none'],
    undelegate: ['UNDELEGATE', 'none'],
    redelegate: ['REDELEGATE', 'none'],
    tokenAssociate: ['ASSOCIATE_TOKEN', 'none'],
  },
  feeAmounts: ['gasLimit', 'tokenFee'],
  balanceOptions: {},
  ...tokensByAddress('hedera'),
  addressLookup: {
    getAddresses: ({ publicKey }) => fetchAccountIds(publicKey),
    keyControlsAccount: async (publicKey, { seedIdentifier, freshAddress }) =>
      publicKey === seedIdentifier && (await isKeyOfAccount(publicKey, freshAddress)),
  },
  buildAccountShape: (_account, info) =>
    info.type === 'hedera'
      ? ({ hederaResources: readHederaResources(info) } as Partial<Account>)
      : undefined,
  adaptOperations: ({ id }, operations) => nameTokenPayments(id, operations),
  describeOptimisticOperation: (mode, account, transaction) =>
    describe(account, { ...transaction, mode } as HederaTransaction),
  stakingSupported: true,
  syncVersion: '1',
}

/** As the history will have it, and what only the wallet knows. */
function describe(
  account: Account,
  { mode, assetReference, valId }: HederaTransaction,
): OptimisticChanges | undefined {
  const previousStakingNodeId = getHederaResources(account)?.delegation?.nodeId ?? null
  switch (mode) {
    case 'tokenAssociate':
      return { extra: { associatedTokenId: assetReference } }
    case 'delegate':
    case 'redelegate':
      return { extra: { targetStakingNodeId: valId ? Number(valId) : null, previousStakingNodeId } }
    case 'undelegate':
      return { extra: { targetStakingNodeId: null, previousStakingNodeId } }
    case 'claimReward': {
      const { pendingRewardsBalance } = account.stakingResources ?? {}
      return pendingRewardsBalance && { value: pendingRewardsBalance }
    }
    default:
      return undefined
  }
}

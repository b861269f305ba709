import { base64 } from '@scure/base'
import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { Account } from '#core/model/account.ts'
import type { Fees, GenericBridgeHooks, OptimisticChanges } from '#core/model/coin-api.ts'
import type { SolanaOperationExtra } from '../account.ts'
import type { TransactionOptions } from '../device-app/signer/sign-transaction.ts'
import { getSortedPositions } from '../staking/positions.ts'
import { getStakingReserve } from '../staking/staking-reserve.ts'
import {
  getStakeTotalAmount,
  getTransactionStakeAccount,
  type SolanaMode,
  type SolanaTransaction,
} from '../transaction.ts'
import type { TransferFeeInfo } from './craft/token-transfer-fee.ts'
import type { SolanaFeeParameters } from './estimate-fees.ts'

const intentTypes: Record<Exclude<SolanaMode, 'send'>, string> = {
  stake: 'stake.createAccount',
  delegate: 'stake.delegate',
  undelegate: 'stake.undelegate',
  unstake: 'stake.withdraw',
  split: 'stake.split',
  'opt-in': 'token.createATA',
  approve: 'token.approve',
  revoke: 'token.revoke',
}

/** In what Solana differs from the others on the generic bridge. */
export const createSolanaBridgeHooks = (currency: CryptoCurrency): GenericBridgeHooks => ({
  syncVersion: '1',
  // It starts a stake that is there already.
  modesDoneOnce: ['delegate'],
  computeIntentType({ mode = 'send', raw, subAccountId }: SolanaTransaction) {
    if (raw) return 'raw'
    if (mode === 'send') return subAccountId ? 'token.transfer' : 'transfer'
    const type = intentTypes[mode]
    if (!type) throw new Error(`Unsupported transaction mode: ${mode}`)
    // An app could ask for it, and the amount would be shown as one of the token.
    if (subAccountId && type.startsWith('stake.')) throw new Error('Tokens cannot be staked')
    return type
  },
  buildIntentData({ raw, familySpecificData }: SolanaTransaction) {
    if (raw) return { type: 'buffer', value: base64.decode(raw) }
    const value = familySpecificData?.stakeAccountSeed
    return value ? { type: 'stakeAccountSeed', value } : undefined
  },
  applyFees: (_transaction, fees) => readFeeParameters(fees),
  describeOptimisticOperation: (_mode, account, transaction) =>
    describePending(transaction as SolanaTransaction, account),

  ...tokensByAddress(currency.id),
  getAssetFromToken: ({ tokenType, contractAddress }, owner) => ({
    type: /2022/.test(tokenType) ? 'spl-token-2022' : 'spl-token',
    assetReference: contractAddress,
    assetOwner: owner,
  }),

  stakingSupported: true,
  keepsFeesForStakes: true,
  partitionsNativeBalance: true,
  enrichStakingResources: async (_currency, _address, _account, resources) => {
    const stakes = resources.delegations.length + resources.unbondings.length
    return { ...resources, actionFeeReserve: toBigNumber(getStakingReserve(stakes)) }
  },

  getDeviceSignOptions: (transaction, account) =>
    describeForDevice(transaction as SolanaTransaction, account),
})

/** What the screens and the signer want to know of the last estimate. */
function readFeeParameters({ parameters = {} }: Fees): Partial<SolanaTransaction> {
  const { transferFee, stakeAccountRent, userInputType } = parameters as SolanaFeeParameters
  return {
    transferFee,
    stakeAccountRent: stakeAccountRent === undefined ? undefined : toBigNumber(stakeAccountRent),
    userInputType,
  }
}

/** As the history will show it. Staked coins stay in the balance. */
function describePending(
  transaction: SolanaTransaction,
  account: Account,
): OptimisticChanges | undefined {
  const { mode = 'send', fees, subAccountId, transferFee } = transaction
  const value = fees ?? new BigNumber(0)
  const extra = { stake: describeStake(transaction, account) }
  switch (mode) {
    case 'stake':
      return { type: 'STAKE', value: getStakeTotalAmount(transaction).plus(value), extra }
    case 'delegate':
      return { type: 'STAKE', value, extra }
    case 'undelegate':
      return { type: 'UNSTAKE', value, extra }
    case 'unstake':
      return { type: 'WITHDRAW', value, extra }
    case 'split':
      return { type: 'FEES', value, extra: {} }
    case 'opt-in':
      return { type: 'OPT_IN', value, subOperations: [] }
    case 'approve':
    case 'revoke':
      return { subOperations: [] }
    default:
      return subAccountId && transferFee
        ? { subOperations: [payWithIssuer(subAccountId, transferFee)] }
        : undefined
  }
}

function describeStake(
  transaction: SolanaTransaction,
  account: Account,
): SolanaOperationExtra['stake'] {
  const { mode, recipient: validator, amount } = transaction
  if (mode === 'stake') return { amount: getStakeTotalAmount(transaction), validator }
  const address = getTransactionStakeAccount(transaction) ?? ''
  const positions = getSortedPositions(account.stakingResources)
  const position = positions.find(({ positionId }) => positionId === address)
  // Whatever was named, all that is free comes back.
  if (mode === 'unstake') return { address, amount: position?.withdrawableAmount ?? amount }
  if (mode !== 'delegate') return { address, amount }
  // It begins anew with all that lies in its account.
  const { activeAmount = 0, inactiveAmount = 0, lockedReserve = 0 } = position ?? {}
  return { address, amount: BigNumber.sum(activeAmount, inactiveAmount, lockedReserve), validator }
}

/** The issuer's part leaves the account too. */
const payWithIssuer = (accountId: string, { transferAmountIncludingFee }: TransferFeeInfo) => ({
  accountId,
  type: 'OUT' as const,
  value: new BigNumber(transferAmountIncludingFee),
})

/** Lets the device name the token, and show the address that the user typed. */
function describeForDevice(
  { subAccountId, userInputType, templateId }: SolanaTransaction,
  account: Account,
): TransactionOptions {
  const token = subAccountId ? subAccountById(account, subAccountId)?.token : undefined
  return {
    ...(token && { tokenInternalId: token.id }),
    ...(templateId && { templateId }),
    ...(userInputType && { userInputType }),
  }
}

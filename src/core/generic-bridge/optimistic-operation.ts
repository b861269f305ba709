import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Asset, GenericTransaction } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommonRaw } from '#core/model/transaction.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { bringsCoins } from '#core/operations/operation-parts.ts'
import type { ChainModule } from './chain-module.ts'
import { isPaidIn } from './intent-status.ts'
import { getModeRule } from './mode-rules.ts'

const ZERO = new BigNumber(0)

export type SignedAmounts = {
  amount: BigNumber
  fee: BigNumber
  /** What pays the fee, when it is not the coin. */
  feeAsset?: Asset | undefined
  sequence?: bigint
  validUntilHeight?: number
  /** Kept so that the transaction can be replaced while it is pending. */
  transactionRaw?: TransactionCommonRaw
}

/** How the account shows a transaction until the chain lists it. The broadcast adds the hash. */
export function describeOptimisticOperation(
  { hooks }: Pick<ChainModule, 'hooks'>,
  account: Account,
  transaction: GenericTransaction,
  { amount, fee, feeAsset, sequence, validUntilHeight, transactionRaw }: SignedAmounts,
): Operation {
  const { mode = 'send', memo, memoValue = memo, recipient, subAccountId } = transaction
  const [modeType, amountUse] = getModeRule(hooks, mode)
  const isTokenSent = !!subAccountId && amountUse === 'spent'
  const type = isTokenSent ? 'FEES' : modeType
  // What the account gives up at once, so that it cannot be spent twice.
  const coinFee = feeAsset ? ZERO : fee
  const value = amountUse === 'spent' && !subAccountId ? amount.plus(coinFee) : coinFee
  // Who sends or stakes everything has named no amount.
  const moved = { ...transaction, amount }
  const changes = hooks.describeOptimisticOperation?.(mode, account, moved)
  const tokenMoves = [
    ...(isTokenSent ? [{ accountId: subAccountId, type: 'OUT' as const, value: amount }] : []),
    ...listTokenFees(hooks, account, feeAsset, fee),
  ]
  const { subOperations = tokenMoves.length > 0 ? tokenMoves : undefined, ...ownChanges } =
    changes ?? {}
  const described: Operation = {
    id: '',
    hash: '',
    type,
    accountId: account.id,
    date: new Date(),
    value: bringsCoins(type) ? ZERO : value,
    fee,
    senders: [account.freshAddress],
    recipients: recipient ? [recipient] : [],
    blockHeight: null,
    blockHash: null,
    extra: {
      ...(memoValue && { memo: memoValue }),
      ...(feeAsset && { feeCurrencyAddress: feeAsset.assetReference }),
    },
    ...(sequence !== undefined && { transactionSequenceNumber: new BigNumber(String(sequence)) }),
    ...(validUntilHeight !== undefined && { validUntilHeight }),
    ...ownChanges,
  }
  return {
    ...withId(described),
    ...(transactionRaw && { transactionRaw }),
    ...(subOperations && {
      subOperations: subOperations.map(part => withId({ ...described, ...part })),
    }),
  }
}

/** A token that pays the fee has it in its own history. */
function listTokenFees(
  { getAssetFromToken }: ChainModule['hooks'],
  account: Account,
  feeAsset: Asset | undefined,
  value: BigNumber,
) {
  const payer = listTokenAccounts(account).find(({ token }) => {
    const asset = feeAsset && getAssetFromToken?.(token, account.freshAddress)
    return asset && isPaidIn({ asset: feeAsset }, asset)
  })
  return payer ? [{ accountId: payer.id, type: 'FEES' as const, value }] : []
}

function withId(operation: Operation): Operation {
  return { ...operation, id: encodeOperationId(operation.accountId, '', operation.type) }
}

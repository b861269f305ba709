import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import type { TransactionCommonRaw } from '#core/model/transaction.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import type { ChainModule } from './chain-module.ts'

export type SignedAmounts = {
  amount: BigNumber
  fee: BigNumber
  sequence?: bigint
  validUntilHeight?: number
  /** Kept so that the transaction can be replaced while it is pending. */
  transactionRaw?: TransactionCommonRaw
}

/** What the account gives up at once, so that it cannot be spent twice. */
type Cost = 'amount and fee' | 'fee' | 'nothing'

const operationsByMode: Readonly<Record<string, [OperationType, Cost]>> = {
  delegate: ['DELEGATE', 'amount and fee'],
  undelegate: ['UNDELEGATE', 'fee'],
  redelegate: ['REDELEGATE', 'fee'],
  stake: ['STAKE', 'amount and fee'],
  unstake: ['UNSTAKE', 'fee'],
  finalize_unstake: ['FINALIZE_UNSTAKE', 'fee'],
  withdraw: ['WITHDRAW', 'fee'],
  claimReward: ['REWARD', 'nothing'],
  compoundReward: ['REWARD', 'nothing'],
  changeTrust: ['OPT_IN', 'fee'],
}

/** How the account shows a transaction until the chain lists it. The broadcast adds the hash. */
export function describeOptimisticOperation(
  { hooks }: Pick<ChainModule, 'hooks'>,
  account: Account,
  transaction: GenericTransaction,
  { amount, fee, sequence, validUntilHeight, transactionRaw }: SignedAmounts,
): Operation {
  const { mode = 'send', memoValue, recipient, subAccountId } = transaction
  const [type, cost] = subAccountId
    ? (['FEES', 'fee'] as const)
    : (operationsByMode[mode] ?? (['OUT', 'amount and fee'] as const))
  const values: Record<Cost, BigNumber> = {
    'amount and fee': amount.plus(fee),
    fee,
    nothing: new BigNumber(0),
  }
  // Who sends or stakes everything has named no amount.
  const moved = { ...transaction, amount }
  const changes = hooks.describeOptimisticOperation?.(mode, account, moved)
  const tokenMoves = subAccountId
    ? [{ accountId: subAccountId, type: 'OUT' as const, value: amount }]
    : undefined
  const { subOperations = tokenMoves, ...ownChanges } = changes ?? {}
  const described: Operation = {
    id: '',
    hash: '',
    type,
    accountId: account.id,
    date: new Date(),
    value: values[cost],
    fee,
    senders: [account.freshAddress],
    recipients: recipient ? [recipient] : [],
    blockHeight: null,
    blockHash: null,
    extra: memoValue ? { memo: memoValue } : {},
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

function withId(operation: Operation): Operation {
  return { ...operation, id: encodeOperationId(operation.accountId, '', operation.type) }
}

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
    ...(transactionRaw && { transactionRaw }),
    ...hooks.describeOptimisticOperation?.(mode, account, transaction),
  }
  const operation = { ...described, id: encodeOperationId(account.id, '', described.type) }
  return subAccountId
    ? { ...operation, subOperations: [toTokenOperation(operation, subAccountId, amount)] }
    : operation
}

function toTokenOperation(parent: Operation, accountId: string, value: BigNumber): Operation {
  const { transactionRaw: _, ...operation } = parent
  return {
    ...operation,
    id: encodeOperationId(accountId, '', 'OUT'),
    type: 'OUT',
    accountId,
    value,
  }
}

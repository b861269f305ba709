import { getMainAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { SendFlowDescriptor } from '../currency/send-flow-descriptor.ts'
import type { ReachableStep, SendFlowInitParams, SendRecipient } from '../flow-types.ts'
import { shouldSkipToAmountStep } from '../skip-recipient-step.ts'
import { withRecipient } from './recipient-of-transaction.ts'

export function findFirstStep(
  params: SendFlowInitParams,
  descriptor: SendFlowDescriptor,
): ReachableStep {
  if (descriptor.hasBalanceTypeStep) return 'BALANCE_TYPE'
  return shouldSkipToAmountStep(params, descriptor) ? 'AMOUNT' : 'RECIPIENT'
}

export function proposeRecipient({ recipient, memo }: SendFlowInitParams): SendRecipient | null {
  const address = recipient?.trim()
  return address ? { address, ...(memo && { memo: { value: memo } }) } : null
}

/** A transaction from this account, with what the opener asks for. */
export function startTransaction(
  bridge: AccountBridge,
  account: AccountLike,
  params: SendFlowInitParams,
): TransactionCommon {
  const transaction = bridge.updateTransaction(
    bridge.createTransaction(getMainAccount(account, params.parentAccount)),
    {
      ...(hasTokenAccountType(account) && { subAccountId: account.id }),
      ...(params.amount && { amount: readAmount(params.amount) }),
    },
  )
  const recipient = proposeRecipient(params)
  return recipient ? withRecipient(bridge, transaction, recipient) : transaction
}

/** Links may ask for anything. What is no amount is left to the user. */
function readAmount(text: string): BigNumber {
  const amount = new BigNumber(text)
  return amount.isInteger() && amount.isPositive() ? amount : new BigNumber(0)
}

import { BigNumber } from '#core/amounts/big-number.ts'
import type { CardanoAccount } from '../account.ts'
import type { CardanoTransaction } from '../transaction.ts'
import { fromLibraryNumber, type LibraryTransaction } from './library.ts'
import { getPaidToken } from './pay.ts'

export type BuiltAmounts = { fees: BigNumber; amount: BigNumber }

/** What the transaction really moves. What is too little to come back as change is a part of the fee. */
export function readBuiltAmounts(
  built: LibraryTransaction,
  account: CardanoAccount,
  transaction: CardanoTransaction,
): BuiltAmounts {
  return {
    fees: fromLibraryNumber(built.getFee()),
    amount: readAmount(built, account, transaction),
  }
}

function readAmount(
  built: LibraryTransaction,
  account: CardanoAccount,
  transaction: CardanoTransaction,
): BigNumber {
  const { mode, subAccountId, useAllAmount, amount } = transaction
  if (mode !== 'send') return new BigNumber(0)
  if (subAccountId) return getPaidToken(account, transaction).amount
  if (!useAllAmount) return amount
  const payment = built.getOutputs().at(-1)
  return payment ? fromLibraryNumber(payment.amount) : amount
}

import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { sumRecords } from '../account.ts'
import { picksAleoRecords } from '../config.ts'
import { hasPrivateSource } from '../modes.ts'
import type { AleoTransaction } from '../transaction.ts'
import { chooseRecords, findHolder, getMostRecords, listFreeRecords } from './choose-records.ts'
import { estimatePrivateFee } from './private-payment.ts'

// What a payment takes of the private balance, for those who are about to make it.

type Payment = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: AleoTransaction
}

/** Where the user picks the records, there is nothing to tell about them. */
function findPayer({ account, parentAccount, transaction }: Payment): Account | undefined {
  const payer = getMainAccount(account, parentAccount)
  return hasPrivateSource(transaction) && !picksAleoRecords(payer.currency.id) ? payer : undefined
}

/** With the one for the fee. The device signs for each. */
export function countSpentRecords(payment: Payment): number {
  const payer = findPayer(payment)
  if (!payer) return 0
  const { transaction } = payment
  const { amount, fee } = chooseRecords(payer, transaction, estimatePrivateFee(payer, transaction))
  return amount.length + (fee ? 1 : 0)
}

/** How much one payment can take, when the balance lies in more records than it can spend. */
export function findRecordLimit(payment: Payment): { most: BigNumber; count: number } | undefined {
  const payer = findPayer(payment)
  if (!payer) return undefined
  const { transaction } = payment
  const count = getMostRecords(payer, transaction)
  if (listFreeRecords(findHolder(payer, transaction)).length <= count) return undefined
  const everything = { ...transaction, useAllAmount: true }
  const { amount } = chooseRecords(payer, everything, estimatePrivateFee(payer, transaction))
  return { most: sumRecords(amount), count }
}

export type QuickAmount = {
  name: 'fast' | 'balanced' | 'full'
  amount: BigNumber
  /** Of records. */
  count: number
  /** Nothing more can be paid at once. */
  isMost: boolean
}

/** The fewer records, the sooner it is signed. A name is missing where there are fewer than it begins with. */
export function listQuickAmounts(payment: Payment): QuickAmount[] {
  const payer = findPayer(payment)
  if (!payer) return []
  const records = listFreeRecords(findHolder(payer, payment.transaction))
  const most = getMostRecords(payer, payment.transaction)
  const ranges = [
    { name: 'fast', min: 1, max: 2 },
    { name: 'balanced', min: 3, max: 7 },
    { name: 'full', min: 8, max: most },
  ] as const
  return ranges
    .filter(({ min }) => records.length >= min)
    .map(({ name, max }) => {
      const range = records.slice(0, max)
      const isMost = range.length === records.length || max === most
      return { name, amount: sumRecords(range), count: range.length, isMost }
    })
}

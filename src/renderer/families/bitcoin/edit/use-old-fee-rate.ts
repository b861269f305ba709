import { useEffect, useState } from 'react'
import type { BitcoinAccount } from '#coins/bitcoin/account.ts'
import { getOldFeeRate } from '#coins/bitcoin/bridge/edit-patches.ts'
import type { BitcoinTransaction } from '#coins/bitcoin/transaction.ts'
import type { Account } from '#core/model/account.ts'

/** What the transaction pays that this one replaces, in satoshis per virtual byte, once it is known. */
export function useOldFeeRate(
  account: Account | null | undefined,
  { replaceTxId }: BitcoinTransaction,
): number | null {
  const [rate, setRate] = useState<number | null>(null)
  useEffect(() => {
    if (!account || !replaceTxId) return
    let isLate = false
    void getOldFeeRate(account as BitcoinAccount, replaceTxId).then(found => {
      if (!isLate) setRate(found)
    })
    return () => {
      isLate = true
    }
  }, [account, replaceTxId])
  return rate
}

import { useEffect } from 'react'
import {
  getMainAccount,
  hasTokenAccountType,
  subAccountById,
} from '#core/accounts/account-parts.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { BridgeTransaction } from '#core/transactions/use-bridge-transaction.ts'
import { accountSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useLatestFees } from './use-latest-fees.ts'
import { usePayerSync } from './use-payer-sync.ts'

type Draft = BridgeTransaction<TransactionCommon, TransactionStatus>

/**
 * Keeps the balance and the fees those of now, however long the dialog is open. Nothing changes any more
 * once the user has seen what is to be signed.
 */
export function useLatestAccount(draft: Draft, isFrozen: boolean) {
  const { account, parentAccount, status, setAccount } = draft
  const mainAccountId = account ? getMainAccount(account, parentAccount).id : ''
  const latest = useAppSelector(state => accountSelector(state, mainAccountId))
  const isWaiting = Object.values(status.errors).some(error =>
    isErrorNamed(error, 'PreviousTransactionPending'),
  )
  usePayerSync(mainAccountId, isFrozen, isWaiting)
  useLatestFees(draft, isFrozen)

  useEffect(() => {
    if (isFrozen || !account || !latest) return
    if (!hasTokenAccountType(account)) {
      if (latest !== account) setAccount(latest)
      return
    }
    const token = subAccountById(latest, account.id)
    if (token && latest !== parentAccount) setAccount(token, latest)
  }, [isFrozen, latest, account, parentAccount, setAccount])
}

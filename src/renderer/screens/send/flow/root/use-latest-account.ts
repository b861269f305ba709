import { useEffect } from 'react'
import {
  getMainAccount,
  hasTokenAccountType,
  subAccountById,
} from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { accountSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Held = {
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  setAccount(account: AccountLike, parentAccount?: Account | null): void
}

/** Hands over what a sync brings, but nothing any more once the user has seen what is to be signed. */
export function useLatestAccount({ account, parentAccount, setAccount }: Held, isFrozen: boolean) {
  const mainAccountId = account ? getMainAccount(account, parentAccount).id : ''
  const latest = useAppSelector(state => accountSelector(state, mainAccountId))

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

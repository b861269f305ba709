import { useEffect } from 'react'
import { type AccountEntry, setAccountEntries } from '#core/account-data/account-entries.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { describeAccount } from './describe-account.ts'

/** Only these tools read the entries so far, so they are made when one of them opens. */
export function useAccountEntries(): [accountUUID: string, entry: AccountEntry][] {
  const dispatch = useAppDispatch()
  const accounts = useAppSelector(accountsSelector)
  useEffect(() => {
    dispatch(setAccountEntries(accounts.map(describeAccount)))
  }, [accounts, dispatch])
  return Object.entries(useAppSelector(state => state.accountEntries))
}

import { useAccountBridges } from '#core/bridges/use-account-bridge.ts'
import { shallowAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Drawing waits until the families of all accounts have loaded: each knows what empty means. */
export function useAccountPresence(): { hasAccount: boolean; hasFunds: boolean } {
  const accounts = useAppSelector(shallowAccountsSelector)
  const bridges = useAccountBridges(accounts)
  return {
    hasAccount: accounts.length > 0,
    hasFunds: accounts.some((account, index) => !bridges[index]?.isAccountEmpty(account)),
  }
}

import { getMainAccount } from '#core/accounts/account-parts.ts'
import { updateRecentAddresses } from '#core/wallet-state/synced-data.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { useSendFlowState } from '../flow/flow-context.tsx'
import { withRecentAddress } from './search/recent-addresses.ts'

/** Whoever was paid is known the next time. */
export function useRememberRecipient(): () => void {
  const { account: sender, recipient } = useSendFlowState().state
  const store = useAppStore()
  return () => {
    const { account, parentAccount } = sender
    const { address, ensName, isSelfTransfer } = recipient ?? {}
    if (!account || !address || isSelfTransfer) return
    const { recentAddresses } = walletStateSelector(store.getState())
    const recent = { address, lastUsed: Date.now(), ...(ensName && { ensName }) }
    const currencyId = getMainAccount(account, parentAccount).currency.id
    store.dispatch(updateRecentAddresses(withRecentAddress(recentAddresses, currencyId, recent)))
  }
}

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
    const currencyId = getMainAccount(account, parentAccount).currency.id
    // The clock may be wrong, here or where an address came from: the latest one stays the latest.
    const latest = recentAddresses[currencyId]?.[0]?.lastUsed ?? 0
    const lastUsed = Math.max(Date.now(), latest + 1)
    const recent = { address, lastUsed, ...(ensName && { ensName }) }
    store.dispatch(updateRecentAddresses(withRecentAddress(recentAddresses, currencyId, recent)))
  }
}

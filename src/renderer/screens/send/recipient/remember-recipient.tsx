import { useEffect, useEffectEvent } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { updateRecentAddresses } from '#core/wallet-state/synced-data.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { useAppDispatch, useAppStore } from '../../../shell/store/use-store.ts'
import { useSendFlowState } from '../flow/flow-context.tsx'
import { withRecentAddress } from './search/recent-addresses.ts'

/** Draws nothing. Stands beside the dialog, so that whoever was paid is known the next time. */
export function RememberRecipient() {
  const { state } = useSendFlowState()
  const { optimisticOperation } = state.operation
  const store = useAppStore()
  const dispatch = useAppDispatch()

  const remember = useEffectEvent(() => {
    const { account, parentAccount } = state.account
    const { address, ensName, isSelfTransfer } = state.recipient ?? {}
    if (!account || !address || isSelfTransfer) return
    const { recentAddresses } = walletStateSelector(store.getState())
    const recent = { address, lastUsed: Date.now(), ...(ensName && { ensName }) }
    const currencyId = getMainAccount(account, parentAccount).currency.id
    dispatch(updateRecentAddresses(withRecentAddress(recentAddresses, currencyId, recent)))
  })
  useEffect(() => {
    if (optimisticOperation) remember()
  }, [optimisticOperation])
  return null
}

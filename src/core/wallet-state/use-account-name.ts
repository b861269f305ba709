import { useSelector } from 'react-redux'
import type { AccountLike } from '#core/model/account.ts'
import { selectAccountName } from './account-names.ts'
import { type WalletStateRoot, walletStateSelector } from './wallet-state.ts'

export function useAccountName(account: AccountLike): string {
  return useSelector((state: WalletStateRoot) =>
    selectAccountName(walletStateSelector(state).accountNames, account),
  )
}

export function useMaybeAccountName(account: AccountLike | null | undefined): string | undefined {
  return useSelector((state: WalletStateRoot) =>
    account ? selectAccountName(walletStateSelector(state).accountNames, account) : undefined,
  )
}

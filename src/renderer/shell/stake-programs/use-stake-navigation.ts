import { useNavigate } from 'react-router'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import { useStakePrograms } from './use-stake-programs.ts'

export type StakeNavigationOptions = {
  /** Where the embedded app's back button leads. */
  returnTo?: string
  /** For analytics, as is `entryPoint`. */
  source?: string
  entryPoint?: string
  alwaysShowNoFunds?: boolean
}

export type StakeNavigationOutcome =
  | { outcome: 'no_funds' | 'native_stake' | 'earn_deposit_fallback' }
  | { outcome: 'platform_earn'; provider: string }

/** Leads to whoever stakes what the account holds. */
export function useStakeNavigation() {
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const store = useAppStore()
  const { getCanStakeUsingTalisoKova, getRouteToPlatformApp } = useStakePrograms()

  function navigateToStakeForAccount(
    account: AccountLike,
    parentAccount?: Account | null,
    options: StakeNavigationOptions = {},
  ): StakeNavigationOutcome {
    const { returnTo, source, entryPoint, alwaysShowNoFunds = false } = options
    const accounts = { account, parentAccount: parentAccount ?? undefined }
    const askForFunds = () => {
      dispatch(openModal('MODAL_NO_FUNDS_STAKE', { ...accounts, entryPoint }))
      return { outcome: 'no_funds' } as const
    }

    if (alwaysShowNoFunds) return askForFunds()

    const walletState = walletStateSelector(store.getState())
    const route = getRouteToPlatformApp(account, walletState, parentAccount, returnTo)
    if (route) {
      navigate(route.pathname, { state: route.state })
      return { outcome: 'platform_earn', provider: route.state.appId }
    }

    if (account.spendableBalance.isZero()) return askForFunds()

    const currencyId = getAccountCurrency(account).id
    if (getCanStakeUsingTalisoKova(currencyId)) {
      dispatch(openModal('MODAL_START_STAKE', { ...accounts, source }))
      return { outcome: 'native_stake' }
    }
    navigate('/earn', { state: { intent: 'deposit', cryptoAssetId: currencyId } })
    return { outcome: 'earn_deposit_fallback' }
  }

  return { navigateToStakeForAccount }
}

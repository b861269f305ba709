import { useLocation, useNavigate } from 'react-router'
import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { page, track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import {
  AnalyticsFlowLocation,
  setTrackingSource,
} from '#renderer/shell/analytics/flow-locations.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import {
  type StakeNavigationOptions,
  useStakeNavigation,
} from '#renderer/shell/stake-programs/use-stake-navigation.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'

/** For analytics. */
const STAKE_FLOW_STATE = { flow: 'stake' }

export type EarnDrawerRequest = StakeNavigationOptions & {
  /** Ids of those on offer; without a list, all that can be staked. */
  currencies?: string[]
  /** Where the wallet itself stakes, its dialog opens over the page of the account. */
  shouldRedirect?: boolean
}

/** Lets the user choose an account, and leads to whoever stakes what it holds. */
export function useOpenEarnDrawer(): (request?: EarnDrawerRequest) => void {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { enabledCurrencies, partnerSupportedAssets } = useStakePrograms()
  const { navigateToStakeForAccount } = useStakeNavigation()
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const { enabled, params } = useFeature('kfbEarnDrawerConfiguration')
  const context = { ...STAKE_FLOW_STATE, page: pathname }

  function stake(
    account: AccountLike,
    parentAccount: Account | undefined,
    { shouldRedirect = true, ...request }: EarnDrawerRequest,
  ) {
    const isToken = hasTokenAccountType(account)
    void track('button_clicked2', {
      ...context,
      button: 'asset',
      drawer: 'Select Account And Currency Drawer',
      currency: isToken ? account.token.ticker : account.currency.family,
    })
    setDrawer()
    const road = navigateToStakeForAccount(account, parentAccount, request)
    if (road.outcome === 'platform_earn') {
      void track('button_clicked2', {
        ...context,
        button: 'delegate',
        provider: road.provider,
        currency: (isToken ? account.token : account.currency).ticker,
      })
    }
    if (road.outcome === 'native_stake' && shouldRedirect) {
      void navigate(request.returnTo ?? getAccountUrl(account.id, parentAccount?.id))
    }
  }

  return (request = {}) => {
    const { currencies = [...enabledCurrencies, ...partnerSupportedAssets], source } = request
    setTrackingSource(AnalyticsFlowLocation.stake)
    void page({
      category: 'Stake',
      name: 'Drawer - Choose Asset',
      props: { ...context, type: 'drawer' },
    })
    openAssetAndAccount({
      currencies,
      areCurrenciesFiltered: currencies.length > 0,
      useCase: 'earn',
      flow: STAKE_FLOW_STATE.flow,
      source,
      drawerConfiguration: enabled ? params : {},
      onSuccess: (account, parentAccount) => stake(account, parentAccount, request),
      onCancel() {
        setDrawer()
        void track('button_clicked2', { ...context, button: 'close' })
      },
    })
  }
}

import { useContext, useMemo } from 'react'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { WalletState } from '#core/wallet-state/wallet-state.ts'
import { EmbeddedAppsContext } from './embedded-apps.ts'
import { buildPlatformAppRoute, type PlatformAppRoute } from './platform-app-route.ts'
import { resolveStakeProgramsForVersion, type StakePrograms } from './stake-programs.ts'

export function useResolvedStakeProgramsFlag(): StakePrograms {
  const flag = useFeature('stakePrograms')
  return useMemo(() => resolveStakeProgramsForVersion(flag, APP_VERSION), [flag])
}

/** Which currencies can be staked, and who does it. */
export function useStakePrograms() {
  const { list, redirects } = useResolvedStakeProgramsFlag().params
  const apps = useContext(EmbeddedAppsContext)

  return useMemo(() => {
    const getCanStakeUsingTalisoKova = (currencyId?: string) =>
      currencyId !== undefined && list.includes(currencyId) && isStakingEnabled(currencyId)
    const getCanStakeUsingPlatformApp = (currencyId?: string) =>
      currencyId !== undefined && Object.hasOwn(redirects, currencyId)
    return {
      enabledCurrencies: list.filter(isStakingEnabled),
      partnerSupportedAssets: Object.keys(redirects),
      getCanStakeUsingTalisoKova,
      getCanStakeUsingPlatformApp,
      getCanStakeCurrency: (currencyId?: string) =>
        getCanStakeUsingTalisoKova(currencyId) || getCanStakeUsingPlatformApp(currencyId),
      getRouteToPlatformApp: (
        account: AccountLike,
        walletState: WalletState,
        parentAccount?: Account | null,
        returnTo?: string,
      ): PlatformAppRoute | undefined =>
        buildPlatformAppRoute({ account, parentAccount, walletState, returnTo }, redirects, apps),
    }
  }, [list, redirects, apps])
}

/** The list may be ahead of the families that this version has. */
function isStakingEnabled(currencyId: string): boolean {
  const currency = findCryptoCurrencyById(currencyId)
  const family = currency && findCoinModuleOf(currency)
  return !!family && (family.isStakingEnabled?.() ?? true)
}

import { track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type {
  WalletSyncEntryPoint as EntryPoint,
  WalletSyncEntryPointOptions,
} from '#design/host/host-types.ts'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { isWalletSyncSupported } from '#packages/wallet-sync/platform-wallet-sync/sync-models.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import {
  lastConnectedDeviceSelector,
  lastSeenDeviceSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useWalletSyncDrawer } from '../flows/use-wallet-sync-drawer.ts'
import { AnalyticsPage } from '../flows/wallet-sync-analytics.ts'
import {
  AccountsEntryButton,
  type EntryView,
  ManagerEntryCard,
  OnboardingEntryButton,
  PostOnboardingEntryCard,
  SendFlowEntryButton,
  SettingsEntryRow,
  WalletSyncBanner,
} from './entry-views.tsx'

export const WalletSyncEntryPoint = {
  onboarding: 'onboarding',
  postOnboarding: 'postOnboarding',
  manager: 'manager',
  accounts: 'accounts',
  settings: 'settings',
  sendFlow: 'sendFlow',
} as const
export type WalletSyncEntryPoint = keyof typeof WalletSyncEntryPoint

type Entry = {
  page: AnalyticsPage
  component: EntryView
  /** With `zvwTalisoSyncOptimisation`. */
  compact?: EntryView
  /** The drawer opens over the settings, where the sync is managed later on. */
  leadsToSettings?: boolean
}

const entries: Record<WalletSyncEntryPoint, Entry> = {
  onboarding: { page: AnalyticsPage.Onboarding, component: OnboardingEntryButton },
  postOnboarding: { page: AnalyticsPage.PostOnboarding, component: PostOnboardingEntryCard },
  manager: {
    page: AnalyticsPage.Manager,
    component: ManagerEntryCard,
    compact: WalletSyncBanner,
    leadsToSettings: true,
  },
  accounts: {
    page: AnalyticsPage.Accounts,
    component: AccountsEntryButton,
    compact: WalletSyncBanner,
    leadsToSettings: true,
  },
  settings: {
    page: AnalyticsPage.Settings,
    component: SettingsEntryRow,
    compact: WalletSyncBanner,
  },
  sendFlow: { page: AnalyticsPage.SendFlow, component: SendFlowEntryButton },
}

/** Whether a screen offers the sync, and how. */
export function useWalletSyncEntryPointData(
  entryPoint: WalletSyncEntryPoint,
  needEligibleDevice = true,
  variant?: string,
) {
  const goToSettings = useWayTo('/settings')
  const isSyncOn = useFeature('zvkWalletSync').enabled
  const { enabled: hasEntryPoints, params } = useFeature('zvkTalisoSyncEntryPoints')
  const isNewer = useFeature('zvwTalisoSyncOptimisation').enabled
  const isInKeyRing = useAppSelector(state => Boolean(trustchainSelector(state)?.rootId))
  const devices = [
    useAppSelector(lastSeenDeviceSelector),
    useAppSelector(lastConnectedDeviceSelector),
  ]
  const isEligible = devices.some(device => isWalletSyncSupported(device?.modelId))

  const { page, component, compact, leadsToSettings = false } = entries[entryPoint]
  const isBanner = variant === 'v4' && entryPoint === 'accounts'
  const enabled = params?.[entryPoint] ?? false

  return {
    shouldDisplayEntryPoint:
      isSyncOn && hasEntryPoints && !isInKeyRing && (isEligible || !needEligibleDevice) && enabled,
    entryPointData: {
      enabled,
      page,
      component: isBanner ? WalletSyncBanner : (isNewer && compact) || component,
      onClick() {
        void track('banner_clicked', { banner: 'Taliso Sync Activation', page })
        if (leadsToSettings) goToSettings?.()
      },
    },
  }
}

export function useWalletSyncEntryPoint(options: WalletSyncEntryPointOptions): EntryPoint {
  const { entryPoint, needEligibleDevice, onPress, onboardingNewDevice, variant } = options
  const { shouldDisplayEntryPoint, entryPointData } = useWalletSyncEntryPointData(
    entryPoint as WalletSyncEntryPoint,
    needEligibleDevice,
    variant,
  )
  return {
    shouldDisplayEntryPoint,
    onClickEntryPoint: entryPointData.onClick,
    entryPointComponent: entryPointData.component,
    page: entryPointData.page,
    ...useWalletSyncDrawer(onboardingNewDevice),
    onPress,
  }
}

import { useEffect, useEffectEvent } from 'react'
import { page, track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  isBannerEnabled,
  toUpgradeModelCode,
  UPGRADE_PROGRAM,
  withUpgradeProgramUtm,
} from '#renderer/engagement/upsell/upgrade-program.ts'
import {
  lastSeenDeviceSelector,
  personalizedRecommendationsSelector,
  usedDeviceModelIdsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useMyWallet } from '../my-wallet-context.ts'
import { findUpsellModel } from './upsell-model.ts'

const HUB_PAGE = 'Backup hub'
const UPSELL_PAGE = 'Backup hub upgrade'

export type PhysicalBackup = {
  id: 'drusk' | 'secret-recovery-phrase'
  /** The user's device cannot use it. */
  isWarning: boolean
  onClick(): void
}

/** Backups that the user holds in their hands. Without a page to tell of it, one is left out. */
export function useBackupHub() {
  const { close, goBack } = useMyWallet()
  const druskUrl = useLocalizedWebsiteUrl(getPageUrl('backupHub.drusk'))
  const phraseUrl = useLocalizedWebsiteUrl(getPageUrl('backupHub.secretRecoveryPhrase'))
  const upsell = useUpsell()

  const shown = useEffectEvent(() => {
    void track('page_viewed', { page: HUB_PAGE })
    if (!upsell) return
    const view = { category: UPSELL_PAGE, name: UPSELL_PAGE, props: upsell.properties }
    void page(view, { updateRoutes: true })
  })
  useEffect(() => shown(), [])

  const openPage = (url: string, button: string) => () => {
    void track('button_clicked', { button, page: HUB_PAGE })
    openURL(url)
    close()
  }
  const rows: (PhysicalBackup | undefined)[] = [
    upsell
      ? {
          id: 'drusk',
          isWarning: true,
          onClick() {
            upsell.open()
            close()
          },
        }
      : druskUrl
        ? { id: 'drusk', isWarning: false, onClick: openPage(druskUrl, 'Drusk') }
        : undefined,
    phraseUrl
      ? {
          id: 'secret-recovery-phrase',
          isWarning: false,
          onClick: openPage(phraseUrl, 'Secret Recovery Phrase'),
        }
      : undefined,
  ]
  return {
    physicalRows: rows.filter(row => row !== undefined),
    onBack() {
      void track('button_clicked', { button: 'Back', page: HUB_PAGE })
      goBack()
    },
  }
}

/** For people whose device is too small for the backup: the way to a larger one. */
function useUpsell() {
  const flag = useFeature('largeScreenUpsell')
  const isOptedIn = useAppSelector(personalizedRecommendationsSelector)
  const seenModelIds = useAppSelector(usedDeviceModelIdsSelector)
  const lastSeenModelId = useAppSelector(lastSeenDeviceSelector)?.modelId
  const model = findUpsellModel(seenModelIds, lastSeenModelId)
  if (!model || !isBannerEnabled(flag, 'backup-hub-drusk-text-warning')) return undefined

  const { shop } = getMakerSites()
  const link = flag.params?.[isOptedIn ? 'opted_in' : 'opted_out']?.link?.trim()
  const url = link || (shop && new URL('/pages/taliso-pello-upgrade-program', shop).href)
  if (!url) return undefined
  const properties = {
    deviceModel: toUpgradeModelCode(model),
    personalRecoOptIn: isOptedIn,
    offerType: isOptedIn ? 'discount' : 'none',
    platform: 'zvw',
  }
  return {
    properties,
    open() {
      void track('button_clicked', { button: 'upgrade', page: UPSELL_PAGE, ...properties })
      void track('deeplink_clicked', {
        page: UPSELL_PAGE,
        deeplinkSource: UPGRADE_PROGRAM.source,
        deeplinkMedium: UPGRADE_PROGRAM.medium,
        deeplinkCampaign: UPGRADE_PROGRAM.campaign,
        ...properties,
      })
      openURL(withUpgradeProgramUtm(url, 'desktop', 'backups_cta'))
    },
  }
}

import { useEffect, useEffectEvent } from 'react'
import { page, track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  isBannerEnabled,
  withUpgradeProgramUtm,
} from '#renderer/engagement/upsell/upgrade-program.ts'
import {
  describeOffer,
  trackUpgradeLink,
} from '#renderer/engagement/upsell/upsell-modal-tracking.ts'
import {
  getDefaultOfferLink,
  upsellVariantSelector,
} from '#renderer/engagement/upsell/upsell-state.ts'
import {
  lastSeenDeviceSelector,
  usedDeviceModelIdsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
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
  const variant = useAppSelector(upsellVariantSelector)
  const seenModelIds = useAppSelector(usedDeviceModelIdsSelector)
  const lastSeenModelId = useAppSelector(lastSeenDeviceSelector)?.modelId
  const model = findUpsellModel(seenModelIds, lastSeenModelId)
  if (!model || !isBannerEnabled(flag, 'backup-hub-drusk-text-warning')) return undefined

  const url = flag.params?.[variant]?.link?.trim() || getDefaultOfferLink()
  if (!url) return undefined
  const properties = describeOffer(model, variant === 'opted_in')
  return {
    properties,
    open() {
      void track('button_clicked', { button: 'upgrade', page: UPSELL_PAGE, ...properties })
      trackUpgradeLink(UPSELL_PAGE, properties)
      openURL(withUpgradeProgramUtm(url, 'desktop', 'backups_cta'))
    },
  }
}

import { track } from '#core/analytics/track.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  personalizedRecommendationsSelector,
  usedDeviceModelIdsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useContentCards } from '../use-content-cards.ts'

/** Dismisses the whole carousel of the maker's devices. */
export function HardwareCarouselCloseAll({ cardIds }: { cardIds: string[] }) {
  const { t } = useTranslation()
  const { dismissCards } = useContentCards()
  const modelIds = useAppSelector(usedDeviceModelIdsSelector)
  const hasOptedIn = useAppSelector(personalizedRecommendationsSelector)

  function closeAll() {
    const properties = hardwareCarouselTrackingProps(modelIds, hasOptedIn)
    if (!dismissCards(cardIds) || !properties) return
    void track('button_clicked', { button: 'close all', page: 'carousel hardware', ...properties })
  }

  return (
    <ActionButton size="sm" appearance="no-background" onClick={closeAll}>
      {t('portfolio.carousel.closeAll')}
    </ActionButton>
  )
}

/** Nothing for people who have used none of the models that the offer is for. */
export function hardwareCarouselTrackingProps(modelIds: DeviceModelId[], hasOptedIn: boolean) {
  const deviceModel = modelIds.includes('pelloC')
    ? 'tpc'
    : modelIds.includes('pelloB')
      ? 'tpb'
      : undefined
  return (
    deviceModel && {
      deviceModel,
      personalRecoOptIn: hasOptedIn,
      offerType: hasOptedIn ? 'discount' : 'none',
      platform: 'zvw',
    }
  )
}

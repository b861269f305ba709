import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { upsellFrequencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { withUpgradeProgramUtm } from './upgrade-program.ts'
import { UpsellHero } from './upsell-hero.tsx'
import {
  type DismissMethod,
  describeOffer,
  trackUpgradeModalCtaClicked,
  trackUpgradeModalDismissed,
  trackUpgradeModalViewed,
} from './upsell-modal-tracking.ts'
import {
  countUpsellModal,
  getDefaultOfferLink,
  getUpsellModalDecision,
  upsellVariantSelector,
} from './upsell-state.ts'

/** The offer of a larger device, as the wallet starts. */
export function UpsellAppStartModal({ onDone }: { onDone(): void }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  const variant = useAppSelector(upsellVariantSelector)
  const { params } = useFeature('largeScreenUpsell')
  const frequency = useAppSelector(upsellFrequencySelector)
  const [decision] = useState(() => getUpsellModalDecision(getState()))
  const link = params?.[variant]?.link?.trim() || getDefaultOfferLink()
  const discount = Math.round((params?.discount ?? 0) * 100)
  const texts = `largeScreenUpsellModal.${variant === 'opted_in' && discount > 0 ? 'discount' : 'plain'}`

  const [props] = useState(() => ({
    ...(decision.shouldShow && describeOffer(decision.deviceModelId, variant === 'opted_in')),
    retriesUpsellModal: frequency.retriesModal,
    throttled: frequency.retriesModal >= (params?.modal?.killThreshold ?? Infinity),
  }))
  const shown = useEffectEvent(() => {
    trackUpgradeModalViewed(props)
    dispatch(countUpsellModal())
  })
  useEffect(() => shown(), [])

  return (
    <UpsellModalDialog
      isOpen
      title={t(`${texts}.title`)}
      subtitle={t(`${texts}.subtitle`, { discount })}
      primaryButtonLabel={link ? t('largeScreenUpsellModal.cta') : ''}
      onDismiss={method => {
        trackUpgradeModalDismissed(method, props)
        onDone()
      }}
      onCtaPress={() => {
        trackUpgradeModalCtaClicked(props)
        if (link) openURL(withUpgradeProgramUtm(link, 'desktop', 'app_start_modal'))
        onDone()
      }}
    />
  )
}

type Props = {
  isOpen: boolean
  title: string
  subtitle: string
  /** Blank, there is no button. */
  primaryButtonLabel: string
  onDismiss(method: DismissMethod): void
  onCtaPress(): void
}

export function UpsellModalDialog(props: Props) {
  const { isOpen, title, subtitle, primaryButtonLabel, onDismiss, onCtaPress } = props
  // The dialog closes after the key or the press that it reports.
  const method = useRef<DismissMethod>('close button')
  return (
    <Dialog open={isOpen} onOpenChange={() => onDismiss(method.current)}>
      <DialogContent
        aria-describedby={undefined}
        data-testid="large-screen-upsell-modal"
        className="max-h-[90vh]"
        onPointerDownOutside={() => {
          method.current = 'outside tap'
        }}
        onEscapeKeyDown={() => {
          method.current = 'escape key down'
        }}
      >
        <DialogHeader
          density="expanded"
          className="pb-16"
          onClose={() => onDismiss('close button')}
        />
        <DialogBody className="gap-24 text-center">
          <UpsellHero />
          <div className="flex flex-col gap-8">
            <DialogTitle className="line-clamp-2 heading-4-semi-bold">{title}</DialogTitle>
            <p className="line-clamp-3 body-1 text-muted">{subtitle}</p>
          </div>
        </DialogBody>
        {primaryButtonLabel.trim() && (
          <DialogFooter>
            <ActionButton
              isFull
              size="lg"
              data-testid="large-screen-upsell-modal-primary-button"
              onClick={onCtaPress}
            >
              {primaryButtonLabel}
            </ActionButton>
          </DialogFooter>
        )}
      </DialogContent>
    </Dialog>
  )
}

import { useEffect, useEffectEvent, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { page, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { DialogStatusBackgroundProvider } from '#design/norva/status/dialog-status-background.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { withUpgradeProgramUtm } from './upgrade-program.ts'
import { describeOffer, trackUpgradeLink } from './upsell-modal-tracking.ts'
import { getDefaultOfferLink, upsellVariantSelector } from './upsell-state.ts'

const PAGE = 'Restova Upgrade Prompt'

/** Stands on the way to the seed backup, which the user's only device is too small for. */
export function RestovaUpsellTrigger() {
  const navigate = useNavigate()
  const { key, state } = useLocation()
  const { params } = useFeature('largeScreenUpsell')
  const variant = useAppSelector(upsellVariantSelector)
  const isOptedIn = variant === 'opted_in'
  const link =
    params?.[variant]?.link?.trim() || params?.opted_in?.link?.trim() || getDefaultOfferLink()
  const hasActed = useRef(false)

  const shown = useEffectEvent((isOptedIn: boolean) => {
    const props = { sourceFlow: 'restova', ...describeOffer('pelloA', isOptedIn) }
    void page({ category: PAGE, name: PAGE, props }, { updateRoutes: true })
  })
  useEffect(() => shown(isOptedIn), [isOptedIn])

  /** Two clicks, or a click and the closing that follows, are one action. */
  function act(button: string, follow?: () => void) {
    if (!hasActed.current) {
      hasActed.current = true
      void track('button_clicked', { button, page: PAGE, ...describeOffer('pelloA', isOptedIn) })
      follow?.()
    }
    void navigate(key === 'default' ? '/' : findOrigin(state), { replace: true })
  }

  return (
    <UpsellTriggerDialog
      onDismiss={reason => act(reason)}
      onCtaPress={() =>
        act('learn more', () => {
          trackUpgradeLink(PAGE, describeOffer('pelloA', isOptedIn))
          if (link) openURL(withUpgradeProgramUtm(link, 'desktop', 'restova_trigger'))
        })
      }
    />
  )
}

/** Where the user came from, unless that would lead them straight back here. */
function findOrigin(state: unknown): string {
  const { from } = (state ?? {}) as { from?: { pathname?: string; search?: string } }
  const pathname = from?.pathname
  if (!pathname || pathname.startsWith('/restova')) return '/'
  return `${pathname}${from?.search ?? ''}`
}

type Props = { onDismiss(reason: string): void; onCtaPress(): void }

function UpsellTriggerDialog({ onDismiss, onCtaPress }: Props) {
  const { t } = useTranslation()
  const reason = useRef('close')
  const texts = 'largeScreenUpsellModal.restovaTrigger'
  return (
    <Dialog open onOpenChange={() => onDismiss(reason.current)}>
      <DialogContent
        aria-describedby={undefined}
        onPointerDownOutside={() => {
          reason.current = 'outside tap'
        }}
      >
        <DialogStatusBackgroundProvider>
          <DialogHeader onClose={() => onDismiss('close')} />
          <DialogBody>
            <StatusContent
              preset="error"
              size="hug"
              title={
                <DialogTitle asChild>
                  <span>{t(`${texts}.title`)}</span>
                </DialogTitle>
              }
              description={t(`${texts}.subtitle`)}
              primaryCta={{ label: t(`${texts}.cta`), onPress: onCtaPress }}
              secondaryCta={{
                label: t(`${texts}.dismiss`),
                onPress: () => onDismiss('not now'),
              }}
            />
          </DialogBody>
        </DialogStatusBackgroundProvider>
      </DialogContent>
    </Dialog>
  )
}

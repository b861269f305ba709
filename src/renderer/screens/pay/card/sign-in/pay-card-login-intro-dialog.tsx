import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Coins, CreditCard, Exchange, Snow } from '#design/norva/icons/icon-set.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { CardArtwork } from '#renderer/screens/card-pieces/face/card-artwork.tsx'
import { FeatureRows } from '../../feature-tour/feature-rows.tsx'

type Props = { isOpen: boolean; onClose(): void; onContinue(): void }

const testId = 'pay-card-login-intro'
const rows = [
  { icon: CreditCard, key: 'pay' },
  { icon: Coins, key: 'leaves' },
  { icon: Exchange, key: 'sells' },
  { icon: Snow, key: 'freeze' },
]

/** What the card does with the user's coins, before there is one. */
export function PayCardLoginIntroDialog({ isOpen, onClose, onContinue }: Props) {
  const { t } = useTranslation()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent
        aria-describedby={undefined}
        data-testid={`${testId}-dialog`}
        className="max-h-[90dvh]"
      >
        {isOpen && <TrackPage category="Feature Intro" name="card" flow="card" />}
        <DialogHeader onClose={onClose} />
        <DialogBody data-testid={`${testId}-content`} className="gap-24">
          <CardArtwork />
          <DialogTitle className="text-center heading-4-semi-bold text-balance">
            {t('payTab.card.intro.title')}
          </DialogTitle>
          <FeatureRows texts="payTab.card.intro" rows={rows} testID={`${testId}-row`} />
        </DialogBody>
        <DialogFooter className="flex-col gap-16">
          <p
            data-testid={`${testId}-provided-by`}
            className="text-center body-3 text-balance text-muted"
          >
            {t('payTab.card.intro.providedBy')}
          </p>
          <ActionButton size="lg" isFull data-testid={`${testId}-continue`} onClick={onContinue}>
            {t('payTab.card.intro.continue')}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { type AddressVerificationFlow, VERIFICATION_PAGE } from './use-address-verification-flow.ts'

const texts = 'payTab.request.verifyAddress'

/** Says why an address should be compared before it is given out. */
export function VerificationIntroduction(props: AddressVerificationFlow['introduction']) {
  const { isOpen, isDoubtful, isKeyOnly, onVerify, onClose } = props
  const { t } = useTranslation()
  const seen = isDoubtful ? 'refusedDescription' : 'introDescription'
  const description = isKeyOnly ? 'keyDescription' : seen
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent aria-describedby={undefined} data-testid="pay-card-verify-address-intro">
        <div aria-hidden="true" className="absolute inset-0 -z-1 bg-gradient-muted" />
        {isOpen && <TrackPage category={VERIFICATION_PAGE} />}
        <DialogHeader onClose={onClose} />
        <DialogBody>
          <StatusContent
            preset="spot"
            spotProps={{ icon: ShieldCheck }}
            size="hug"
            title={<DialogTitle asChild>{<span>{t(`${texts}.introTitle`)}</span>}</DialogTitle>}
            description={t(`${texts}.${description}`)}
            primaryCta={{
              label: t(isKeyOnly ? 'payTab.request.actions.verify' : `${texts}.verifyCta`),
              onPress: () => void onVerify(),
              testID: 'pay-card-verify-address-start-cta',
            }}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Bank, Coins, Lock } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { FeatureRows } from '../feature-tour/feature-rows.tsx'
import type { useDeposit } from './use-deposit.ts'

const texts = 'payTab.bankTransferIntro'
const rows = [
  { icon: Bank, key: 'transfer' },
  { icon: Coins, key: 'arrive' },
  { icon: Lock, key: 'identity' },
]

/** Says who turns money from a bank into stablecoins, before the user opens an account there. */
export function BankTransferIntroDialog(props: ReturnType<typeof useDeposit>['bankTransfer']) {
  const { isOpen, logIn, createAccount, onClose } = props
  const { t } = useTranslation()
  const leave = (button: string, go?: () => void) => () => {
    void track('button_clicked', { button, flow: 'deposit', page: 'Bank transfer intro' })
    onClose()
    go?.()
  }
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent
        aria-describedby={undefined}
        className="max-h-[90dvh]"
        data-testid="pay-bank-transfer-intro"
      >
        <DialogHeader onClose={leave('close')} />
        <DialogBody>
          <StatusContent
            preset="spot"
            spotProps={{ icon: Bank }}
            size="hug"
            title={<DialogTitle asChild>{<span>{t(`${texts}.title`)}</span>}</DialogTitle>}
            description={t(`${texts}.description`)}
            content={<FeatureRows texts={texts} rows={rows} />}
            primaryCta={{
              label: t(`${texts}.createAccount`),
              onPress: leave('create an account', createAccount),
            }}
            secondaryCta={{
              label: t(`${texts}.logIn`),
              onPress: leave('log in to noah', logIn),
            }}
          />
          <p className="mt-16 text-center body-3 text-muted">{t(`${texts}.providedBy`)}</p>
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

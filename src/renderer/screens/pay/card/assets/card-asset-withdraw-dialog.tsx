import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ArrowDown } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useOpenHostedPage } from '../use-open-hosted-page.ts'
import type { CardAssetsModel } from './use-card-assets.ts'

/** The issuer sends the coins, so it has to be asked on its own page. */
export function CardAssetWithdrawDialog({ dialog, openDialog }: CardAssetsModel) {
  const { t } = useTranslation()
  const openPage = useOpenHostedPage('withdraw')
  const goBack = () => openDialog('details')
  return (
    <Dialog open={dialog === 'withdraw'} onOpenChange={isOpen => isOpen || goBack()}>
      <DialogContent data-testid="card-asset-withdraw-dialog" aria-describedby={undefined}>
        <DialogHeader onClose={goBack} />
        <DialogBody className="items-center gap-24 text-center">
          <Spot icon={ArrowDown} size={56} />
          <div className="flex flex-col gap-8">
            <DialogTitle className="heading-4-semi-bold text-balance">
              {t('payTab.card.assets.withdrawTitle')}
            </DialogTitle>
            <p className="body-2 text-balance text-muted">
              {t('payTab.card.assets.withdrawDescription')}
            </p>
          </div>
        </DialogBody>
        <DialogFooter>
          <ActionButton
            size="lg"
            isFull
            data-testid="card-asset-withdraw-continue"
            onClick={() => openPage?.()}
          >
            {t('payTab.card.assets.continue')}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

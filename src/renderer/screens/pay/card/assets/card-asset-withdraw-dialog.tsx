import { useTranslation } from '#core/display/use-translation.ts'
import { ArrowDown } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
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
        <DialogBody>
          <StatusContent
            preset="spot"
            spotProps={{ icon: ArrowDown, size: 56 }}
            size="hug"
            title={
              <DialogTitle asChild>
                <span>{t('payTab.card.assets.withdrawTitle')}</span>
              </DialogTitle>
            }
            description={t('payTab.card.assets.withdrawDescription')}
            primaryCta={{
              label: t('payTab.card.assets.continue'),
              testID: 'card-asset-withdraw-continue',
              onPress: () => openPage?.(),
            }}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

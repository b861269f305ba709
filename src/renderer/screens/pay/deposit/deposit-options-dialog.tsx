import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Bank, ChevronRight, Dollar, Exchange, QrCode } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { DepositOptionId, useDeposit } from './use-deposit.ts'

const icons: Record<DepositOptionId, Icon> = {
  receive: QrCode,
  buy: Dollar,
  swap: Exchange,
  bankTransfer: Bank,
}

export function DepositOptionsDialog(props: ReturnType<typeof useDeposit>['dialog']) {
  const { isOpen, options, onClose, onSelect } = props
  const { t } = useTranslation()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader density="expanded" title={t('payTab.deposit.title')} onClose={onClose} />
        <DialogBody data-testid="pay-card-deposit-options" className="px-16">
          {options.map(id => (
            <ListItem
              key={id}
              data-testid={`pay-card-deposit-option-${id}`}
              onClick={() => onSelect(id)}
            >
              <ListItemLeading>
                <Spot icon={icons[id]} />
              </ListItemLeading>
              <ListItemContent>
                <ListItemTitle>{t(`payTab.deposit.options.${id}.title`)}</ListItemTitle>
                <ListItemDescription className="whitespace-normal">
                  {t(`payTab.deposit.options.${id}.description`)}
                </ListItemDescription>
              </ListItemContent>
              <ListItemTrailing>
                <ChevronRight size={20} className="text-muted" />
              </ListItemTrailing>
            </ListItem>
          ))}
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

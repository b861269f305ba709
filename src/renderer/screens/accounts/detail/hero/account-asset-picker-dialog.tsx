import { useTranslation } from '#core/display/use-translation.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'

export type AssetPickerRow = {
  id: string
  currencyId: string
  ticker: string
  name: string
  countervalue?: string | undefined
  cryptoAmount: string
}

export type AssetPickerProps = {
  open: boolean
  rows: readonly AssetPickerRow[]
  onSelect(id: string): void
  onClose(): void
}

/** Asks which of the account's assets is meant. */
export function AccountAssetPickerDialog({ open, rows, onSelect, onClose }: AssetPickerProps) {
  const { t } = useTranslation()
  return (
    <Dialog open={open} height="fixed" onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader
          density="expanded"
          title={t('accountDetailHero.assetPicker.title')}
          onClose={onClose}
        />
        <DialogBody>
          {rows.map(({ id, currencyId, ticker, name, countervalue, cryptoAmount }) => (
            <ListItem key={id} className="-mx-8 w-auto shrink-0" onClick={() => onSelect(id)}>
              <ListItemLeading>
                <CryptoIcon talisoId={currencyId} ticker={ticker} size={48} />
              </ListItemLeading>
              <ListItemContent>
                <ListItemTitle>{name}</ListItemTitle>
                <ListItemDescription>{ticker}</ListItemDescription>
              </ListItemContent>
              <ListItemTrailing>
                <ListItemContent>
                  <ListItemTitle>{countervalue ?? cryptoAmount}</ListItemTitle>
                  {countervalue && <ListItemDescription>{cryptoAmount}</ListItemDescription>}
                </ListItemContent>
              </ListItemTrailing>
            </ListItem>
          ))}
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

import { useEffect, useState } from 'react'
import { copyToClipboard } from '#core/browser/clipboard.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TileButton } from '#design/norva/controls/tile-button.tsx'
import { ArrowUp, Check, Copy, PenEdit, Trash } from '#design/norva/icons/icon-set.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { ContactAddressRow } from '#packages/contacts/flow-contacts-list/contact-detail.ts'
import { getContactCurrencyIcon } from '#packages/contacts/flow-contacts-list/contact-network.ts'

type AddressDetailDialogProps = {
  isOpen: boolean
  contactName: string
  row: ContactAddressRow | undefined
  network: { networkId: string; networkName: string } | undefined
  onClose(): void
  onSend(): void
  onEdit(): void
  onDelete(): void
  canSend?: boolean
  canEdit?: boolean
  canDelete?: boolean
}

export function AddressDetailDialog(props: AddressDetailDialogProps) {
  const { isOpen, contactName, row, network, onClose } = props
  const { canSend = false, canEdit = false, canDelete = false } = props
  const { t } = useTranslation()
  const { isCopied, copy } = useCopiedMark(isOpen)
  if (!row || !network) return null
  const icon = getContactCurrencyIcon(row.currencyId, row.label, network.networkId)
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent aria-describedby={undefined} data-testid="contacts-address-detail-dialog">
        <DialogHeader title={contactName} onClose={onClose} />
        <DialogBody className="items-center gap-24 text-center">
          <CryptoIcon
            talisoId={icon.talisoId}
            ticker={icon.ticker}
            {...(icon.network && { network: icon.network })}
            size={64}
          />
          <div className="flex flex-col items-center gap-8">
            <Tag
              appearance="gray"
              size="sm"
              label={t('contacts.addressDetail.networkTag', { name: network.networkName })}
              data-testid="contacts-address-detail-network-tag"
            />
            <h3 className="heading-4-semi-bold wrap-anywhere">{row.label}</h3>
            <p
              className="body-2 break-all text-balance text-muted"
              data-testid="contacts-address-detail-full-address"
            >
              {row.address}
            </p>
          </div>
          <div className="grid w-full grid-cols-4 gap-8">
            <TileButton
              icon={ArrowUp}
              disabled={!canSend}
              data-testid="contacts-address-detail-send"
              onClick={props.onSend}
            >
              {t('contacts.addressDetail.send')}
            </TileButton>
            <TileButton
              icon={isCopied ? Check : Copy}
              data-testid="contacts-address-detail-copy"
              onClick={() => void copy(row.address)}
            >
              {t(`contacts.addressDetail.${isCopied ? 'copied' : 'copy'}`)}
            </TileButton>
            <TileButton
              icon={PenEdit}
              disabled={!canEdit}
              data-testid="contacts-address-detail-edit"
              onClick={props.onEdit}
            >
              {t('contacts.addressDetail.edit')}
            </TileButton>
            <TileButton
              icon={Trash}
              appearance="red"
              disabled={!canDelete}
              data-testid="contacts-address-detail-delete"
              onClick={props.onDelete}
            >
              {t('contacts.addressDetail.delete')}
            </TileButton>
          </div>
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

/** Milliseconds. */
const SHOWN_AS_COPIED = 3000

function useCopiedMark(isOpen: boolean) {
  const [isCopied, setCopied] = useState(false)
  if (!isOpen && isCopied) setCopied(false)
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), SHOWN_AS_COPIED)
    return () => clearTimeout(timer)
  }, [isCopied])
  return {
    isCopied,
    async copy(text: string) {
      if (await copyToClipboard(text)) setCopied(true)
    },
  }
}

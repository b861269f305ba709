import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { VirtualList } from '#design/norva/long-lists/virtual-list.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { type AddressRowProps, AssetAddressRow } from './asset-address-row.tsx'

type Props = Pick<AddressRowProps, 'lookupParentAccount'> & {
  isOpen: boolean
  onClose(): void
  /** The largest first. */
  accounts: readonly AccountLike[]
  onAccountClick: AddressRowProps['onClick']
}

export function AllAddressesDialog(props: Props) {
  const { t } = useTranslation()
  const { isOpen, onClose, accounts, lookupParentAccount, onAccountClick } = props
  return (
    <Dialog height="fixed" open={isOpen} onOpenChange={wanted => !wanted && onClose()}>
      <DialogContent>
        <DialogHeader
          density="expanded"
          title={t('assetDetails.addresses.all')}
          description={t('assetDetails.addresses.description')}
          onClose={onClose}
        />
        <DialogBody>
          <VirtualList
            items={accounts}
            itemHeight={64}
            gap={8}
            renderItem={account => (
              <AssetAddressRow
                account={account}
                lookupParentAccount={lookupParentAccount}
                onClick={onAccountClick}
              />
            )}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

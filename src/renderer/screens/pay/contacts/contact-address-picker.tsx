import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import { ListItemContent, ListItemLeading, ListItemTitle } from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { buildContactDetailViewModel } from '#packages/contacts/flow-contacts-list/contact-detail.ts'
import { networkIdResolver } from '#packages/contacts/flow-contacts-list/contact-network.ts'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import type { ContactAddress } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { ContactNetworkGroup } from '#renderer/screens/contacts-page/detail/contact-detail-screen.tsx'
import type { PayContactsModel } from './use-pay-contacts.ts'

/** Asks to which of a contact's addresses the payment goes. */
export function ContactAddressPicker(props: PayContactsModel['addressPicker']) {
  const { contact, onClose, onSelectAddress, onAddNewAddress } = props
  const { t } = useTranslation()
  const nameContact = useContactDisplayName()
  const addresses = new Map(contact?.addresses.map(one => [one.id, one]))
  return (
    <Dialog open={contact !== undefined} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent aria-describedby={undefined} className="max-h-[90dvh]">
        {contact && (
          <>
            <TrackPage category="Recipient address selection" refreshSource={false} />
            <DialogHeader
              density="expanded"
              title={t('payTab.contacts.chooseAddress', { name: nameContact(contact) })}
              onClose={onClose}
            />
            <DialogBody data-testid="pay-contact-address-picker" className="gap-16 px-16">
              {buildContactDetailViewModel(contact, networkIdResolver).addressGroups.map(group => (
                <ContactNetworkGroup
                  key={group.networkId}
                  group={group}
                  onPress={({ addressId }) =>
                    onSelectAddress(addresses.get(addressId) as ContactAddress)
                  }
                />
              ))}
              <ListItem data-testid="pay-contact-address-add" onClick={onAddNewAddress}>
                <ListItemLeading>
                  <Spot icon={Plus} size={48} />
                </ListItemLeading>
                <ListItemContent>
                  <ListItemTitle>{t('payTab.contacts.addNewAddress')}</ListItemTitle>
                </ListItemContent>
              </ListItem>
            </DialogBody>
          </>
        )}
      </DialogContent>
    </Dialog>
  )
}

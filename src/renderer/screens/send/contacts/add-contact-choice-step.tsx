import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ChevronRight, Plus, User } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useSendFlowActions, useSendFlowNavigation } from '../flow/flow-context.tsx'
import { useFlowSession } from '../flow/session/flow-session.ts'
import type { AddressBook } from './address-book.ts'
import { SyncWalletPrompt } from './sync-wallet-prompt.tsx'
import { withAddressBook } from './with-address-book.tsx'

/** The screen of `ADD_CONTACT`. */
export const AddContactStep = withAddressBook(({ addressBook }) => {
  const { navigation } = useSendFlowNavigation()
  return (
    <AddContactChoiceStep
      addressBook={addressBook}
      onAddNewContact={() => navigation.goToStep('ADD_NEW_CONTACT')}
      onAddToExistingContact={() => navigation.goToStep('ADD_TO_EXISTING_CONTACT')}
    />
  )
})

export type AddContactChoiceStepProps = {
  addressBook: Pick<AddressBook, 'useSyncEntryPoint'>
  onAddNewContact(): void
  onAddToExistingContact(): void
}

/** Before the choice, those without wallet sync are offered it, once. */
export function AddContactChoiceStep(props: AddContactChoiceStepProps) {
  const { addressBook, onAddNewContact, onAddToExistingContact } = props
  const { t } = useTranslation()
  const { close } = useSendFlowActions()
  const entryPoint = addressBook.useSyncEntryPoint()
  const { isSyncPutOff, putOffSync } = useFlowSession()

  function leaveForSync() {
    entryPoint.onClickEntryPoint()
    close()
    entryPoint.openDrawer()
  }

  if (entryPoint.shouldDisplayEntryPoint && !isSyncPutOff) {
    return (
      <SyncWalletPrompt
        WalletSyncButton={entryPoint.entryPointComponent}
        onWalletSyncPress={leaveForSync}
        onSkipWalletSyncPress={putOffSync}
      />
    )
  }
  return (
    <DialogBody data-testid="send-add-contact-step">
      <Choice
        icon={Plus}
        title={t('newSendFlow.addContact.newContact')}
        testId="send-add-contact-new"
        onClick={onAddNewContact}
      />
      <Choice
        icon={User}
        title={t('newSendFlow.addContact.existingContact')}
        testId="send-add-contact-existing"
        onClick={onAddToExistingContact}
      />
    </DialogBody>
  )
}

type ChoiceProps = { icon: Icon; title: string; testId: string; onClick(): void }

const Choice = ({ icon, title, testId, onClick }: ChoiceProps) => (
  <ListItem data-testid={testId} onClick={onClick}>
    <ListItemLeading>
      <Spot icon={icon} size={48} />
    </ListItemLeading>
    <ListItemContent>
      <ListItemTitle>{title}</ListItemTitle>
    </ListItemContent>
    <ListItemTrailing>
      <ChevronRight size={20} className="text-muted" />
    </ListItemTrailing>
  </ListItem>
)

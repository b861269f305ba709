import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { UserAdd, Wallet } from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'
import type { RecipientCardSuggestion } from './matched-address.ts'

/** The recipient that was found, with the choice to save it or to go on. */
export function RecipientCard(suggestion: RecipientCardSuggestion) {
  const { recipient, description, contact, isReady, showActions, sendLabel, onSend } = suggestion
  const nameContact = useContactDisplayName()
  return (
    <KitCard type="info" data-testid="send-recipient-card">
      <KitCardHeader>
        <ListItemLeading>
          {contact ? (
            <ContactAvatar {...contact} name={contact.contactName} ariaHidden />
          ) : (
            <Spot icon={Wallet} size={40} />
          )}
        </ListItemLeading>
        <ListItemContent>
          {contact ? (
            <>
              <ListItemTitle>
                {nameContact({ name: contact.contactName, isMe: contact.isMe })}
              </ListItemTitle>
              <ListItemDescription>{contact.addressLabel}</ListItemDescription>
            </>
          ) : (
            <>
              <WholeAddress address={recipient} />
              {description && <ListItemDescription>{description}</ListItemDescription>}
            </>
          )}
        </ListItemContent>
      </KitCardHeader>
      {contact && <WholeAddress address={recipient} className="px-4" />}
      {showActions && (
        <div className="flex gap-8">
          {!contact && <AddContactButton {...suggestion} />}
          <ActionButton
            size="sm"
            isFull
            disabled={!isReady}
            data-testid="send-recipient-card-send"
            onClick={onSend}
          >
            {sendLabel}
          </ActionButton>
        </div>
      )}
    </KitCard>
  )
}

function AddContactButton({
  isReady,
  hasAddressBook,
  addContactLabel,
  addressBookUnsupportedLabel,
  onAddContact,
  onUnsupportedNetwork,
}: RecipientCardSuggestion) {
  const look = { size: 'sm', isFull: true, appearance: 'gray', icon: UserAdd } as const
  const testId = 'send-recipient-card-add-contact'
  if (!isReady || hasAddressBook) {
    return (
      <ActionButton {...look} disabled={!isReady} data-testid={testId} onClick={onAddContact}>
        {addContactLabel}
      </ActionButton>
    )
  }
  return (
    <KitTooltip>
      <KitTooltipTrigger>
        {/* A disabled one could not say why. */}
        <ActionButton
          {...look}
          aria-disabled
          className="cursor-not-allowed text-disabled"
          data-testid={testId}
          onClick={onUnsupportedNetwork}
        >
          {addContactLabel}
        </ActionButton>
      </KitTooltipTrigger>
      <KitTooltipContent>{addressBookUnsupportedLabel}</KitTooltipContent>
    </KitTooltip>
  )
}

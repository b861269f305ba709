import { SearchInput } from '#design/norva/controls/search-input.tsx'
import { Search } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'
import type { ContactRow, ContactsListViewModel } from './address-book.ts'

type RowActions = {
  formatAddressCount(count: number): string
  onSelectContact(contactId: string): void
}

export type ContactsListProps = RowActions & {
  viewModel: ContactsListViewModel
  searchQuery: string
  searchPlaceholder: string
  searchNoResults: string
  /** The choice is made. */
  isOpeningAddressFlow: boolean
  onSearchInputChange(query: string): void
}

export function ContactsList(props: ContactsListProps) {
  const { viewModel, searchPlaceholder, isOpeningAddressFlow, onSearchInputChange } = props
  return (
    <div
      data-testid="send-add-to-existing-contact-step"
      className="flex min-h-0 grow flex-col gap-8"
      aria-busy={isOpeningAddressFlow}
      inert={isOpeningAddressFlow}
    >
      <div className="flex shrink-0 flex-col gap-8 px-24">
        <SearchInput
          autoFocus
          appearance="transparent"
          data-testid="contacts-list-search"
          aria-label={searchPlaceholder}
          placeholder={searchPlaceholder}
          value={props.searchQuery}
          onChange={({ target }) => onSearchInputChange(target.value)}
          onClear={() => onSearchInputChange('')}
        />
        {viewModel.me && <ContactListRow {...props} contact={viewModel.me} />}
      </div>
      <DialogBody data-testid="contacts-list-scroll">
        <FoundContacts {...props} />
      </DialogBody>
    </div>
  )
}

function FoundContacts({ viewModel, searchNoResults, ...actions }: ContactsListProps) {
  if (viewModel.displayMode === 'populated') {
    return viewModel.sections.map(({ title, data }) => (
      <section key={title} data-testid={`contacts-section-${title}`}>
        <h3 className="px-8 py-4 body-3-semi-bold text-muted">{title}</h3>
        {data.map(contact => (
          <ContactListRow key={contact.contactId} {...actions} contact={contact} />
        ))}
      </section>
    ))
  }
  return (
    viewModel.status === 'no-results' && (
      <div
        role="status"
        data-testid="contacts-search-no-results"
        className="flex flex-col items-center gap-16 py-32 text-center"
      >
        <Spot icon={Search} size={72} appearance="muted" />
        <p className="body-2 text-muted">{searchNoResults}</p>
      </div>
    )
  )
}

type ContactListRowProps = RowActions & { contact: ContactRow }

export function ContactListRow(props: ContactListRowProps) {
  const { contact, formatAddressCount, onSelectContact } = props
  const { contactId, isMe, addressCount } = contact
  const nameContact = useContactDisplayName()
  return (
    <ListItem
      data-testid={isMe ? 'contacts-me-row' : `contacts-saved-row-${contactId}`}
      onClick={() => onSelectContact(contactId)}
    >
      <ListItemLeading>
        <ContactAvatar
          {...contact}
          ariaHidden
          size="md"
          testID={isMe ? 'contacts-me-avatar' : `contacts-saved-avatar-${contactId}`}
        />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{nameContact(contact)}</ListItemTitle>
        <ListItemDescription>{formatAddressCount(addressCount)}</ListItemDescription>
      </ListItemContent>
    </ListItem>
  )
}

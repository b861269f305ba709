import type { ReactNode } from 'react'
import { SearchInput } from '#design/norva/controls/search-input.tsx'
import { Plus, Search } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { VirtualList } from '#design/norva/long-lists/virtual-list.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  SectionHeader,
  SectionHeaderTitle,
} from '#design/norva/surfaces/headers/section-header.tsx'
import {
  type ContactListItem,
  type ContactsListViewModel,
  type ContactsSearchViewModel,
  isNoResultsViewModel,
  isPopulatedViewModel,
} from '#packages/contacts/flow-contacts-list/contacts-list.ts'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'

export type ContactsListLabels = {
  title: string
  searchPlaceholder: string
  searchNoResults: string
  addContact: string
  formatAddressCount(count: number): string
}

export type ContactsListProps = {
  viewModel: ContactsListViewModel | ContactsSearchViewModel
  labels: ContactsListLabels
  searchQuery: string
  /** Whose details stand beside the list. */
  selectedContactId?: string | undefined
  onSearchInputChange(query: string): void
  onOpenMe(contactId: string): void
  onOpenContact(contactId: string): void
  onAddContact(): void
}

export function ContactsList(props: ContactsListProps) {
  const { viewModel, labels, searchQuery, onSearchInputChange } = props
  const me = 'me' in viewModel ? viewModel.me : undefined
  const row = { labels, selectedContactId: props.selectedContactId }
  return (
    <div className="flex h-full min-h-0 flex-col gap-12">
      <SearchInput
        data-testid="contacts-list-search"
        aria-label={labels.searchPlaceholder}
        placeholder={labels.searchPlaceholder}
        value={searchQuery}
        onChange={({ target }) => onSearchInputChange(target.value)}
        onClear={() => onSearchInputChange('')}
      />
      {me && <MeContactRow {...row} contact={me} onOpen={props.onOpenMe} />}
      <div data-testid="contacts-list-scroll" className="min-h-0 grow">
        <VirtualList
          className="scrollbar-custom"
          items={isPopulatedViewModel(viewModel) ? viewModel.sections.flatMap(listLines) : []}
          itemHeight={72}
          renderItem={line =>
            typeof line === 'string' ? (
              <SectionHeader appearance="plain" data-testid={`contacts-section-${line}`}>
                <SectionHeaderTitle>{line}</SectionHeaderTitle>
              </SectionHeader>
            ) : (
              <SavedContactRow {...row} contact={line} onOpen={props.onOpenContact} />
            )
          }
          bottomComponent={
            isNoResultsViewModel(viewModel) ? (
              <div role="status" className="flex flex-col items-center gap-16 py-32 text-center">
                <Spot icon={Search} size={72} appearance="muted" />
                <p className="body-2 text-muted">{labels.searchNoResults}</p>
              </div>
            ) : (
              <AddContactRow label={labels.addContact} onClick={props.onAddContact} />
            )
          }
        />
      </div>
    </div>
  )
}

type Section = { title: string; data: readonly ContactListItem[] }

/** A section's title stands above its contacts. */
const listLines = ({ title, data }: Section): (string | ContactListItem)[] =>
  title ? [title, ...data] : [...data]

type RowProps = Pick<ContactsListProps, 'labels' | 'selectedContactId'> & {
  contact: ContactListItem
  onOpen(contactId: string): void
}

const MeContactRow = (props: RowProps) => (
  <ContactRow
    {...props}
    testIds={{
      row: 'contacts-me-row',
      avatar: 'contacts-me-avatar',
      name: 'contacts-me-name',
      count: 'contacts-me-address-count',
    }}
  />
)

function SavedContactRow(props: RowProps) {
  const { contactId: id } = props.contact
  return (
    <ContactRow
      {...props}
      testIds={{
        row: `contacts-saved-row-${id}`,
        avatar: `contacts-saved-avatar-${id}`,
        name: `contacts-saved-contact-${id}-name`,
        count: `contacts-saved-contact-${id}-address-count`,
      }}
    />
  )
}

type ContactRowProps = RowProps & { testIds: Record<'row' | 'avatar' | 'name' | 'count', string> }

function ContactRow({ contact, labels, selectedContactId, testIds, onOpen }: ContactRowProps) {
  const nameContact = useContactDisplayName()
  return (
    <PlainRow
      testId={testIds.row}
      selected={contact.contactId === selectedContactId}
      leading={<ContactAvatar {...contact} ariaHidden size="md" testID={testIds.avatar} />}
      onClick={() => onOpen(contact.contactId)}
    >
      <ListItemTitle data-testid={testIds.name}>{nameContact(contact)}</ListItemTitle>
      <ListItemDescription data-testid={testIds.count}>
        {labels.formatAddressCount(contact.addressCount)}
      </ListItemDescription>
    </PlainRow>
  )
}

const AddContactRow = ({ label, onClick }: { label: string; onClick(): void }) => (
  <PlainRow
    testId="contacts-add-contact"
    leading={<Spot icon={Plus} size={48} appearance="muted" />}
    onClick={onClick}
  >
    <ListItemTitle>{label}</ListItemTitle>
  </PlainRow>
)

type PlainRowProps = {
  testId: string
  selected?: boolean
  leading: ReactNode
  children: ReactNode
  onClick(): void
}

const PlainRow = ({ testId, selected = false, leading, children, onClick }: PlainRowProps) => (
  <ListItem
    data-testid={testId}
    selected={selected}
    className="shrink-0"
    onClick={onClick}
    // A click leaves no outline behind.
    onPointerUp={({ currentTarget }) => currentTarget.blur()}
  >
    <ListItemLeading>{leading}</ListItemLeading>
    <ListItemContent>{children}</ListItemContent>
  </ListItem>
)

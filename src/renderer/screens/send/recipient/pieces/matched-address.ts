import type { AddressDoubt } from '../step/use-address-doubt.ts'
import type { AddressRowProps } from './address-row.tsx'

/** An address with what the address book knows of it, and what can be done with it. */
export type RecipientCardSuggestion = {
  kind: 'recipient-card'
  recipient: string
  description?: string | undefined
  contact?:
    | { contactId: string; contactName: string; isMe: boolean; addressLabel: string }
    | undefined
  /** All checks are done, and nothing speaks against it. */
  isReady: boolean
  showActions: boolean
  /** Addresses of this network can be saved. */
  hasAddressBook: boolean
  addressBookUnsupportedLabel: string
  addContactLabel: string
  sendLabel: string
  onSend(): void
  onAddContact(): void
  onUnsupportedNetwork(): void
}

export type AddressRowSuggestion = { kind: 'address-row' } & Pick<
  AddressRowProps,
  | 'address'
  | 'name'
  | 'description'
  | 'date'
  | 'onSelect'
  | 'isTalisoAccount'
  | 'disabled'
  | 'hideDescription'
>

export type MatchedAddressViewModel = {
  isVisible: boolean
  suggestion?: RecipientCardSuggestion | AddressRowSuggestion | undefined
  showHeader: boolean
  addressMatchedLabel: string
  showFirstInteractionWarning: boolean
  /** Makes more of this warning. */
  doubt?: AddressDoubt | undefined
}

import { shortAddress } from '#core/display/truncate-middle.ts'
import {
  findContactForAddress,
  type SendContact,
} from '#packages/contacts/platform-contacts/find-contact.ts'
import type { SendRecipient } from '../flow-types.ts'

type Question = {
  recipient: SendRecipient | null | undefined
  contacts: readonly SendContact[]
  currencyId: string | undefined
  isContactsFeatureEnabled: boolean
}

export type RecipientDisplay = {
  recipientDisplayValue: string
  contact?: { id: string; name: string; isMe: boolean } | undefined
}

/** How a chosen recipient is named. */
export function getRecipientDisplay({ recipient, ...question }: Question): RecipientDisplay {
  const { contacts, currencyId, isContactsFeatureEnabled } = question
  const match =
    isContactsFeatureEnabled && recipient?.address && currencyId
      ? findContactForAddress(contacts, recipient.address, currencyId, undefined, {
          preferredContactId: recipient.contactId,
        })
      : undefined
  return {
    recipientDisplayValue: recipient ? nameRecipient(recipient) : '',
    contact: match && { id: match.contactId, name: match.contactName, isMe: match.isMe },
  }
}

function nameRecipient({ displayLabel, address, ensName }: SendRecipient): string {
  const label = displayLabel?.trim()
  if (label) return label
  if (!address) return ''
  const short = shortAddress(address)
  return ensName?.trim() ? `${ensName.trim()} (${short})` : short
}

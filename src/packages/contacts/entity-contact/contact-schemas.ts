import { z } from 'zod'
import type {
  Contact,
  ContactAddress,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { findLabelError, isContactName } from './name-rules.ts'

const text = z.string().min(1)
const trimmedText = z.string().trim().min(1)

const contactName = z.string().refine(isContactName, { error: 'InvalidContactNameError' })
const addressLabel = z.string().superRefine((label, context) => {
  const message = findLabelError(label)
  if (message) context.addIssue({ code: 'custom', message })
})

const addressDeviceContext = z.object({
  blockchainFamily: text,
  chainId: z.union([text, z.number()]),
  hmacRest: text,
})
const deviceCredentials = z.object({ groupHandle: text, hmacProof: text })

const address = z.object({
  id: trimmedText,
  currencyId: text,
  label: addressLabel,
  address: trimmedText,
  device: addressDeviceContext,
})

const fields = {
  id: trimmedText,
  name: contactName,
  addresses: z.array(address),
  deviceCredentials: deviceCredentials.optional(),
}
const contact = z
  .discriminatedUnion('isMe', [
    z.object({ ...fields, isMe: z.literal(true) }),
    z.object({ ...fields, isMe: z.literal(false) }),
  ])
  .refine(({ addresses, deviceCredentials }) => addresses.length === 0 || deviceCredentials, {
    error: 'Contact addresses require device credentials',
    path: ['deviceCredentials'],
  })

export const contactSchemas = {
  contact,
  address,
  addressDeviceContext,
  deviceCredentials,
  contactId: trimmedText,
  addressId: trimmedText,
  currencyId: text,
  /** Never a domain's name. */
  addressValue: trimmedText,
  contactName,
  addressLabel,
}

export function parseContact(value: unknown): Contact {
  return contact.parse(value)
}

export function parseContactAddress(value: unknown): ContactAddress {
  return address.parse(value)
}

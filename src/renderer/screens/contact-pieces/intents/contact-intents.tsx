import { bytesToHex } from '@noble/hashes/utils.js'
import {
  hexFieldToBytes,
  toDeviceChainId,
  toDeviceIdentifier,
} from '#device/signer-kit-address-book/stored-values.ts'
import { isSameAddress } from '#packages/contacts/entity-contact/same-address.ts'
import type { RegisteredAddress } from '#packages/contacts/flow-contacts/save-contact-address.ts'
import type {
  AddressDeviceContext,
  Contact,
  ContactAddress,
  ContactDeviceCredentials,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { createContactsJob } from './contacts-intent-job.ts'
import { createContactsIntentView } from './contacts-intent-view.tsx'

export type RenameContactIntentInput = ContactDeviceCredentials & {
  previousContactName: string
  newContactName: string
}
export type RenameContactIntentResult = ContactDeviceCredentials & {
  previousContactName: string
  contactName: string
}

export const renameContactIntent = {
  job: createContactsJob<RenameContactIntentInput, RenameContactIntentResult>(
    'Rename contact',
    ({ previousContactName, newContactName, ...credentials }) => {
      const names = { previousContactName, newContactName }
      const group = readGroup(credentials)
      return async ({ signer, ask }) => {
        const renamed = await ask(signer.renameContact({ ...names, ...group }))
        return { previousContactName, contactName: renamed.contactName, ...writeGroup(renamed) }
      }
    },
  ),
  component: createContactsIntentView('rename-contact', 'osVersionTooLow'),
}

export type EditExternalAddressIntentInput = {
  contactName: string
  deviceCredentials: ContactDeviceCredentials
  /** As the device knows it. */
  entry: ContactAddress
  address: string
  label: string
}

/** The device confirms the new address and the new label one after the other. */
export const editExternalAddressIntent = {
  job: createContactsJob<EditExternalAddressIntentInput, AddressDeviceContext>(
    'Edit external address',
    ({ contactName, deviceCredentials, entry, address, label }) => {
      const { blockchainFamily, chainId } = entry.device
      const contact = {
        contactName,
        blockchainFamily,
        chainId: toDeviceChainId(chainId, blockchainFamily),
        ...readGroup(deviceCredentials),
      }
      const previousIdentifier = toDeviceIdentifier(entry.address, blockchainFamily)
      const identifier = toDeviceIdentifier(address, blockchainFamily)
      let hmacRest = hexFieldToBytes(entry.device.hmacRest, 'proof')
      let isMoved = isSameAddress(address, entry.address)

      return async ({ signer, ask, emit }) => {
        if (!isMoved) {
          const scope = entry.label
          const move = { scope, previousIdentifier, newIdentifier: identifier, hmacRest }
          const moved = await ask(signer.editExternalAddressIdentifier({ ...contact, ...move }))
          hmacRest = moved.hmacRest
          // It need not be confirmed again when the user refuses the label.
          isMoved = true
          emit({ type: 'partial-result' })
        }
        if (label !== entry.label) {
          const renaming = { previousScope: entry.label, newScope: label, identifier, hmacRest }
          const renamed = await ask(signer.editExternalAddressScope({ ...contact, ...renaming }))
          hmacRest = renamed.hmacRest
        }
        return { blockchainFamily, chainId, hmacRest: bytesToHex(hmacRest) }
      }
    },
  ),
  component: createContactsIntentView('edit-external-address', 'appVersionTooLow'),
}

export type RegisterExternalAddressIntentInput = {
  contact: Pick<Contact, 'name' | 'deviceCredentials'>
  label: string
  address: string
  chain: Pick<AddressDeviceContext, 'blockchainFamily' | 'chainId'>
}

export const registerExternalAddressIntent = {
  job: createContactsJob<RegisterExternalAddressIntentInput, RegisteredAddress>(
    'Register external address',
    ({ contact: { name, deviceCredentials }, label, address, chain }) => {
      const { blockchainFamily, chainId } = chain
      const input = {
        contactName: name,
        scope: label,
        identifier: toDeviceIdentifier(address, blockchainFamily),
        blockchainFamily,
        chainId: toDeviceChainId(chainId, blockchainFamily),
        existingContactGroup: deviceCredentials && readGroup(deviceCredentials),
      }
      return async ({ signer, ask }) => {
        const { hmacRest, ...group } = await ask(signer.registerExternalAddress(input))
        return {
          addressDeviceContext: { ...chain, hmacRest: bytesToHex(hmacRest) },
          deviceCredentials: writeGroup(group),
        }
      }
    },
  ),
  component: createContactsIntentView('register-external-address', 'appVersionTooLow'),
}

const readGroup = ({ groupHandle, hmacProof }: ContactDeviceCredentials) => ({
  groupHandle: hexFieldToBytes(groupHandle, 'groupHandle'),
  hmacProof: hexFieldToBytes(hmacProof, 'proof'),
})

const writeGroup = (group: { groupHandle: Uint8Array; hmacProof: Uint8Array }) => ({
  groupHandle: bytesToHex(group.groupHandle),
  hmacProof: bytesToHex(group.hmacProof),
})

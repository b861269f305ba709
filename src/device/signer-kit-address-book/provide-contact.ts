import { bytesToHex } from '@noble/hashes/utils.js'
import { BehaviorSubject } from 'rxjs'
import type { CommandResult, CommandSender } from '../commands/command.ts'
import { createLogger } from '../kit/logger.ts'
import type { DeviceSessionAccess } from '../kit/session-access.ts'
import { type AddressBook, getAddressBook } from './address-book.ts'
import { commands } from './address-book-codes.ts'
import { findMissingVersion } from './device-requirements.ts'
import { buildProvideContactPayload } from './payloads.ts'
import { sendToAddressBook } from './send-to-address-book.ts'
import { hexFieldToBytes, toDeviceChainId, toDeviceIdentifier } from './stored-values.ts'

export type Recipient = {
  address: string
  blockchainFamily: string
  /** Where the family has several chains: an address stands for its owner on its own chain only. */
  chainId?: number
}

/** Of the latest payment. Without a name, the device shows nothing but the address. */
export type RecipientCheck = { address: string; isRunning: boolean; name?: string | undefined }

/**
 * Whom the device knows by the address that it was last asked to sign for. What the wallet calls them
 * may have been changed by another installation.
 */
export const recipientCheck = new BehaviorSubject<RecipientCheck | undefined>(undefined)

/** To be called before the signature: the device then shows the contact's name for the address. */
export async function provideRecipient(
  device: DeviceSessionAccess,
  recipient: Recipient,
): Promise<void> {
  const { address } = recipient
  recipientCheck.next({ address, isRunning: true })
  let name: string | undefined
  try {
    name = await findNameOnDevice(device, recipient)
  } finally {
    recipientCheck.next({ address, isRunning: false, name })
  }
}

async function findNameOnDevice(
  device: DeviceSessionAccess,
  recipient: Recipient,
): Promise<string | undefined> {
  const contacts = listContacts(recipient)
  if (contacts.length === 0 || findMissingVersion(device)) return undefined
  const logger = createLogger(['provideRecipient'])
  // Another device may have made the proofs of the first one.
  for (const { name, payload } of contacts) {
    const result = await provideContact(device, { payload })
    if ('data' in result) return name
    logger.warn('Contact rejected, signing without it', { data: { error: result.error } })
  }
  return undefined
}

/** For an app that is about to sign. A refusal must not stop the signature. */
export function provideContact(
  device: CommandSender,
  { payload }: { payload: Uint8Array },
): Promise<CommandResult<void>> {
  return sendToAddressBook(device, commands.provide, payload, () => undefined)
}

type ContactGroup = AddressBook['contactGroups'][number]
type Entry = ContactGroup['externalAddresses'][number]

/** Those that have the address and proofs that can be read. */
function listContacts(recipient: Recipient): { name: string; payload: Uint8Array }[] {
  const groups = getAddressBook()?.contactGroups ?? []
  return groups.flatMap(group =>
    group.externalAddresses.flatMap(entry => {
      try {
        if (!isAddressOf(entry, recipient)) return []
        return [{ name: group.contactName, payload: describeContact(group, entry) }]
      } catch {
        return [] // other installations may have written anything into it
      }
    }),
  )
}

function isAddressOf(entry: Entry, { address, chainId, blockchainFamily }: Recipient): boolean {
  if (entry.blockchainFamily !== blockchainFamily) return false
  const ownChainId = toDeviceChainId(entry.chainId, blockchainFamily)
  if (ownChainId !== undefined && ownChainId !== BigInt(chainId ?? 0)) return false
  const [own, wanted] = [entry.address, address].map(one =>
    bytesToHex(toDeviceIdentifier(one, blockchainFamily)),
  )
  return own === wanted
}

function describeContact(
  { contactName, groupHandle, hmacProof }: ContactGroup,
  { address, scope, blockchainFamily, chainId, hmacRest }: Entry,
): Uint8Array {
  return buildProvideContactPayload({
    contactName,
    scope,
    identifier: toDeviceIdentifier(address, blockchainFamily),
    blockchainFamily,
    chainId: toDeviceChainId(chainId, blockchainFamily),
    groupHandle: hexFieldToBytes(groupHandle, 'groupHandle'),
    hmacProof: hexFieldToBytes(hmacProof, 'proof'),
    hmacRest: hexFieldToBytes(hmacRest, 'proof'),
  })
}

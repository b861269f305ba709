import { BehaviorSubject } from 'rxjs'
import { bytesToHex } from '../apdu/hex.ts'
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

export type UnknownContact = { name: string; address: string }

/**
 * Whom the device did not recognise when it was last asked to sign for an address of the address
 * book. Somebody else may have changed the address; or another device has made the proof.
 */
export const unknownContact = new BehaviorSubject<UnknownContact | undefined>(undefined)

/** To be called before the signature: the device then shows the contact's name for the address. */
export async function provideRecipient(
  device: DeviceSessionAccess,
  recipient: Recipient,
): Promise<void> {
  unknownContact.next(undefined)
  const contacts = listContacts(recipient)
  const [first] = contacts
  if (!first || findMissingVersion(device)) return
  const logger = createLogger(['provideRecipient'])
  // Another device may have made the proofs of the first one.
  for (const { payload } of contacts) {
    if (!payload) continue
    const result = await provideContact(device, { payload })
    if ('data' in result) return
    logger.warn('Contact rejected, signing without it', { data: { error: result.error } })
  }
  unknownContact.next({ name: first.name, address: recipient.address })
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

/** Those that have the address, with nothing for the device when their proofs are damaged. */
function listContacts(recipient: Recipient): { name: string; payload: Uint8Array | undefined }[] {
  const groups = getAddressBook()?.contactGroups ?? []
  return groups.flatMap(group =>
    group.externalAddresses
      .filter(entry => orNothing(() => isAddressOf(entry, recipient)))
      .map(entry => ({
        name: group.contactName,
        payload: orNothing(() => describeContact(group, entry)),
      })),
  )
}

/** Other installations may have written anything into an entry. */
function orNothing<Value>(read: () => Value): Value | undefined {
  try {
    return read()
  } catch {
    return undefined
  }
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

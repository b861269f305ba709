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

/** To be called before the signature: the device then shows the contact's name for the address. */
export async function provideRecipient(
  device: DeviceSessionAccess,
  recipient: Recipient,
): Promise<void> {
  const payloads = describeContacts(recipient)
  if (payloads.length === 0 || findMissingVersion(device)) return
  const logger = createLogger(['provideRecipient'])
  // Another device may have made the proofs of the first one.
  for (const payload of payloads) {
    const result = await provideContact(device, { payload })
    if ('data' in result) return
    logger.warn('Contact rejected, signing without it', { data: { error: result.error } })
  }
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

function describeContacts(recipient: Recipient): Uint8Array[] {
  const groups = getAddressBook()?.contactGroups ?? []
  return groups.flatMap(group =>
    group.externalAddresses
      .filter(({ blockchainFamily }) => blockchainFamily === recipient.blockchainFamily)
      .flatMap(entry => {
        try {
          return describeContact(group, entry, recipient) ?? []
        } catch {
          // A damaged entry names nobody.
          return []
        }
      }),
  )
}

/** Nothing when the entry is another address, or on another chain. */
function describeContact(
  { contactName, ...group }: ContactGroup,
  { scope, hmacRest, ...entry }: Entry,
  { address, chainId, blockchainFamily }: Recipient,
): Uint8Array | undefined {
  const identifier = toDeviceIdentifier(entry.address, blockchainFamily)
  const ownChainId = toDeviceChainId(entry.chainId, blockchainFamily)
  const wanted = toDeviceIdentifier(address, blockchainFamily)
  if (bytesToHex(identifier) !== bytesToHex(wanted)) return undefined
  if (ownChainId !== undefined && ownChainId !== BigInt(chainId ?? 0)) return undefined
  return buildProvideContactPayload({
    contactName,
    scope,
    identifier,
    blockchainFamily,
    chainId: ownChainId,
    groupHandle: hexFieldToBytes(group.groupHandle, 'groupHandle'),
    hmacProof: hexFieldToBytes(group.hmacProof, 'proof'),
    hmacRest: hexFieldToBytes(hmacRest, 'proof'),
  })
}

import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { readBytes, withLength } from '../bytes.ts'
import { StatusError } from '../device-app.ts'
import { secp256k1Key } from '../test-keys.ts'
import type { SystemAnswer } from './device-core.ts'

const tags = {
  name: 0xf0,
  label: 0xf1,
  address: 0xf2,
  previousName: 0xf3,
  previousAddress: 0xf4,
  previousLabel: 0xf5,
  group: 0xf6,
  chainId: 0x23,
  nameProof: 0x29,
  addressProof: 0xf7,
  family: 0x51,
} as const
export type ContactFields = Record<keyof typeof tags, Uint8Array>

/** What the user says no with, in the commands of the address book only. */
export const CONTACT_REFUSED = StatusCodes.INCORRECT_DATA

const RENAME_REPLY = 0x2e
const NOTHING = new Uint8Array()

/** The same for the system and all apps. */
const getSecret = () => secp256k1Key([0x434f4e54]).privateKey
const prove = (...parts: Uint8Array[]) =>
  hmac(sha256, getSecret(), concatBytes(...parts.map(withLength)))

export const proveName = (group: Uint8Array, name: Uint8Array) =>
  prove(utf8ToBytes('name'), group, name)

export const proveAddress = (
  { group, family, chainId }: ContactFields,
  label: Uint8Array,
  address: Uint8Array,
) => prove(utf8ToBytes('address'), group, family, chainId, label, address)

export function checkProof(proof: Uint8Array, own: Uint8Array): void {
  if (bytesToHex(proof) !== bytesToHex(own))
    throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
}

export function readContactFields(payload: Uint8Array): ContactFields {
  const found = new Map<number, Uint8Array>()
  const reader = readBytes(payload)
  while (reader.hasMore()) {
    const tag = reader.number(1)
    found.set(tag, reader.take(reader.number(1)))
  }
  const entries = Object.entries(tags).map(([name, tag]) => [name, found.get(tag) ?? NOTHING])
  return Object.fromEntries(entries)
}

/** On the dashboard. Two names with their proof always fit one command. */
export const renameContact: SystemAnswer = async ({ confirm }, { data }) => {
  const reader = readBytes(data)
  const fields = readContactFields(reader.take(reader.number(2)))
  const { name, previousName, group, nameProof } = fields
  checkProof(nameProof, proveName(group, previousName))
  const names = [previousName, name].map(bytes => new TextDecoder().decode(bytes))
  await confirm('Rename contact', names, CONTACT_REFUSED)
  return Uint8Array.of(RENAME_REPLY, ...proveName(group, name))
}

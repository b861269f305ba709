import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { joinParts } from '../../../device/answer-commands.ts'
import { readBytes, withLength } from '../../../device/bytes.ts'
import { type AppContext, type AppRun, StatusError } from '../../../device/device-app.ts'
import { secp256k1Key } from '../../../device/test-keys.ts'
import { takeDescriptor } from './knowledge.ts'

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
type Fields = Record<keyof typeof tags, Uint8Array>

const registerReply = 0x2d
const renameReply = 0x2e
const editAddressReply = 0x31
const editLabelReply = 0x32

/** What the user says no with, in these commands only. */
const REFUSED = StatusCodes.INCORRECT_DATA

/** Stays the same however often the app is opened. */
const getSecret = () => secp256k1Key([0x434f4e54]).privateKey
const prove = (...parts: Uint8Array[]) =>
  hmac(sha256, getSecret(), concatBytes(...parts.map(withLength)))

const proveName = (group: Uint8Array, name: Uint8Array) => prove(utf8ToBytes('name'), group, name)
const proveAddress = ({ group, family, chainId }: Fields, label: Uint8Array, address: Uint8Array) =>
  prove(utf8ToBytes('address'), group, family, chainId, label, address)

/** The address book: the wallet keeps it, and the device knows its own entries by their proofs. */
export function createContacts(
  { confirm }: AppContext,
  remember: (address: string, name: string) => void,
) {
  const ask = (title: string, ...lines: Uint8Array[]) => confirm(title, lines.map(toText), REFUSED)

  /** By P1. No text gives the last one: it is a placeholder, as a real device may answer to another. */
  const commands: Record<number, (fields: Fields) => ReturnType<AppRun>> = {
    async 1(fields) {
      const { name, label, address } = fields
      if (fields.group.length > 0) check(fields.nameProof, proveName(fields.group, name))
      const group = fields.group.length > 0 ? fields.group : newGroup()
      await ask('Register contact', name, label, address)
      return Uint8Array.of(
        registerReply,
        ...group,
        ...proveName(group, name),
        ...proveAddress({ ...fields, group }, label, address),
      )
    },
    async 3(fields) {
      const { name, label, address, previousAddress } = fields
      checkEntry(fields, label, previousAddress)
      await ask('Change address', name, label, address)
      return Uint8Array.of(editAddressReply, ...proveAddress(fields, label, address))
    },
    async 4(fields) {
      const { name, label, address, previousLabel } = fields
      checkEntry(fields, previousLabel, address)
      await ask('Change label', name, label, address)
      return Uint8Array.of(editLabelReply, ...proveAddress(fields, label, address))
    },
    5(fields) {
      const { name, label, address } = fields
      checkEntry(fields, label, address)
      remember(`0x${bytesToHex(address)}`, `${toText(name)}, ${toText(label)}`)
      return undefined
    },
  }

  return {
    manage: joinFields((fields, { p1 }) => {
      const command = commands[p1]
      if (!command) throw new StatusError(StatusCodes.EXPERT_MODE_REQUIRED)
      return command(fields)
    }),

    rename: joinFields(async ({ name, previousName, group, nameProof }) => {
      check(nameProof, proveName(group, previousName))
      await ask('Rename contact', previousName, name)
      return Uint8Array.of(renameReply, ...proveName(group, name))
    }),
  }
}

function joinFields(answer: (fields: Fields, part: { p1: number }) => ReturnType<AppRun>): AppRun {
  return joinParts(
    (received, part) => {
      const payload = takeDescriptor(received)
      return payload && answer(readFields(payload), part)
    },
    ({ p2 }) => p2 === 0,
  )
}

function readFields(payload: Uint8Array): Fields {
  const found = new Map<number, Uint8Array>()
  const reader = readBytes(payload)
  for (let rest = payload.length; rest > 0; ) {
    const [tag, value] = [reader.number(1), reader.take(reader.number(1))]
    found.set(tag, value)
    rest -= value.length + 2
  }
  const entries = Object.entries(tags).map(([name, tag]) => [name, found.get(tag) ?? NOTHING])
  return Object.fromEntries(entries)
}

const NOTHING = new Uint8Array()

function checkEntry(fields: Fields, label: Uint8Array, address: Uint8Array): void {
  check(fields.nameProof, proveName(fields.group, fields.name))
  check(fields.addressProof, proveAddress(fields, label, address))
}

function check(proof: Uint8Array, own: Uint8Array): void {
  if (bytesToHex(proof) !== bytesToHex(own))
    throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
}

const newGroup = () => crypto.getRandomValues(new Uint8Array(64))

/** Names and labels are plain text; an address is none. */
function toText(bytes: Uint8Array): string {
  const isText = bytes.every(byte => byte >= 0x20 && byte <= 0x7e)
  return isText ? new TextDecoder().decode(bytes) : `0x${bytesToHex(bytes)}`
}

import { bytesToHex } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { joinParts } from '../../../device/answer-commands.ts'
import { type AppContext, type AppRun, StatusError } from '../../../device/device-app.ts'
import {
  CONTACT_REFUSED,
  type ContactFields,
  checkProof,
  proveAddress,
  proveName,
  readContactFields,
} from '../../../device/system/contact-proofs.ts'
import { takeDescriptor } from './knowledge.ts'
import { toNumber } from './rlp.ts'

const registerReply = 0x2d
const editAddressReply = 0x31
const editLabelReply = 0x32

type Remember = (chainId: number, address: string, name: string) => void

/** The address book: the wallet keeps it, and the device knows its own entries by their proofs. */
export function createContacts({ confirm }: AppContext, remember: Remember): AppRun {
  const ask = (title: string, { name, label, address }: ContactFields) =>
    confirm(title, [toText(name), toText(label), toAddress(address)], CONTACT_REFUSED)

  /** By P1. Unverified: the last one. A real device may answer to another. */
  const commands: Record<number, (fields: ContactFields) => ReturnType<AppRun>> = {
    async 1(fields) {
      const { name, label, address } = fields
      if (fields.group.length > 0) checkProof(fields.nameProof, proveName(fields.group, name))
      const group = fields.group.length > 0 ? fields.group : newGroup()
      await ask('Register contact', fields)
      return Uint8Array.of(
        registerReply,
        ...group,
        ...proveName(group, name),
        ...proveAddress({ ...fields, group }, label, address),
      )
    },
    async 3(fields) {
      const { label, address, previousAddress } = fields
      checkEntry(fields, label, previousAddress)
      await ask('Change address', fields)
      return Uint8Array.of(editAddressReply, ...proveAddress(fields, label, address))
    },
    async 4(fields) {
      const { label, address, previousLabel } = fields
      checkEntry(fields, previousLabel, address)
      await ask('Change label', fields)
      return Uint8Array.of(editLabelReply, ...proveAddress(fields, label, address))
    },
    5(fields) {
      const { name, label, address, chainId } = fields
      checkEntry(fields, label, address)
      const owner = `${toText(name)}, ${toText(label)}`
      remember(Number(toNumber(chainId)), toAddress(address), owner)
      return undefined
    },
  }

  return joinParts(
    (received, { p1 }) => {
      const command = commands[p1]
      if (!command) throw new StatusError(StatusCodes.EXPERT_MODE_REQUIRED)
      const payload = takeDescriptor(received)
      return payload && command(readContactFields(payload))
    },
    ({ p2 }) => p2 === 0,
  )
}

function checkEntry(fields: ContactFields, label: Uint8Array, address: Uint8Array): void {
  checkProof(fields.nameProof, proveName(fields.group, fields.name))
  checkProof(fields.addressProof, proveAddress(fields, label, address))
}

const newGroup = () => crypto.getRandomValues(new Uint8Array(64))

const toText = (bytes: Uint8Array) => new TextDecoder().decode(bytes)
const toAddress = (bytes: Uint8Array) => `0x${bytesToHex(bytes)}`

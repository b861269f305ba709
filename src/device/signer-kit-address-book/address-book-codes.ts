import { InvalidDeviceResponseError } from '../commands/command-errors.ts'
import { dashboardInstructions } from '../commands/os-instructions.ts'

/** How the address book speaks. The address of a contact is its identifier, the label its scope. */
export const tags = {
  structure: 0x01,
  version: 0x02,
  chainId: 0x23,
  hmacProof: 0x29,
  family: 0x51,
  derivationPath: 0x69,
  contactName: 0xf0,
  scope: 0xf1,
  identifier: 0xf2,
  previousContactName: 0xf3,
  previousIdentifier: 0xf4,
  previousScope: 0xf5,
  groupHandle: 0xf6,
  hmacRest: 0xf7,
} as const

/** `structure` begins the payload, and the reply too. */
export const commands = {
  register: { cla: 0xb0, ins: 0x10, p1: 0x01, structure: 0x2d },
  editIdentifier: { cla: 0xb0, ins: 0x10, p1: 0x03, structure: 0x31 },
  editScope: { cla: 0xb0, ins: 0x10, p1: 0x04, structure: 0x32 },
  /** Answered on the dashboard. */
  rename: { ...dashboardInstructions.renameContact, structure: 0x2e },
  /** Unverified: P1. */
  provide: { cla: 0xb0, ins: 0x10, p1: 0x05, structure: 0x33 },
} as const
export type ContactsCommand = (typeof commands)[keyof typeof commands]

/** Unverified, as are numbers of one byte, the chain id's eight, and texts without a zero at the end. */
export const familyCodes: Readonly<Record<string, number>> = { evm: 1, tron: 2 }
/** Of names and labels, with the zero that the device adds. Unverified. */
export const TEXT_BUFFER = 33

export const replyFields = {
  groupHandle: { length: 64, name: 'group_handle' },
  hmacProof: { length: 32, name: 'hmac_name' },
  hmacRest: { length: 32, name: 'hmac_rest' },
} as const

export const refusals: Readonly<Record<string, string>> = {
  '6a80': 'Refused on the device',
  '6982': 'The device did not make the proofs of this contact',
  '6984': 'The device does not support this operation',
}

export const unexpectedStatus = (errorCode: string) =>
  new InvalidDeviceResponseError(
    `The device returned an unexpected status word (0x${errorCode}) for this address-book operation. Update your Taliso device and Ethereum app to the latest version, then try again.`,
  )

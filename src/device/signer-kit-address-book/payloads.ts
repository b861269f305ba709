import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { DeviceExchangeError } from '../commands/command-errors.ts'
import {
  type ContactsCommand,
  commands,
  familyCodes,
  TEXT_BUFFER,
  tags,
} from './address-book-codes.ts'

export type ContactGroup = { groupHandle: Uint8Array; hmacProof: Uint8Array }
type Chain = { blockchainFamily: string; chainId?: number | bigint | undefined }

/** `scope` is the label of the address, `identifier` the address itself. */
export type RegisterInput = Chain & {
  contactName: string
  scope: string
  identifier: Uint8Array
  /** When the contact has addresses already. */
  existingContactGroup?: ContactGroup | undefined
}
export type RenameInput = ContactGroup & { newContactName: string; previousContactName: string }
type Registered = Chain & ContactGroup & { contactName: string; hmacRest: Uint8Array }
export type EditIdentifierInput = Registered & {
  scope: string
  newIdentifier: Uint8Array
  previousIdentifier: Uint8Array
}
export type EditScopeInput = Registered & {
  newScope: string
  previousScope: string
  identifier: Uint8Array
}
export type ProvideContactInput = Registered & { scope: string; identifier: Uint8Array }

export function buildRegisterPayload(input: RegisterInput): Uint8Array {
  const { contactName, scope, identifier, existingContactGroup: group } = input
  const { chainId, family } = toChainFields(input)
  const texts = { contactName: toText({ contactName }), scope: toText({ scope }) }
  return writePayload(commands.register, { ...texts, identifier, chainId, family, ...pick(group) })
}

const pick = (group?: ContactGroup) =>
  group && { groupHandle: group.groupHandle, hmacProof: group.hmacProof }

export function buildRenamePayload(
  { newContactName, previousContactName, groupHandle, hmacProof }: RenameInput,
  includeDerivationPath: boolean,
): Uint8Array {
  return writePayload(commands.rename, {
    contactName: toText({ newContactName }),
    previousContactName: toText({ previousContactName }),
    groupHandle,
    derivationPath: includeDerivationPath ? FIRST_ETHEREUM_PATH : undefined,
    hmacProof,
  })
}

export function buildEditIdentifierPayload(input: EditIdentifierInput): Uint8Array {
  const { contactName, scope, newIdentifier, previousIdentifier, groupHandle } = input
  const { chainId, family } = toChainFields(input)
  return writePayload(commands.editIdentifier, {
    contactName: toText({ contactName }),
    scope: toText({ scope }),
    identifier: newIdentifier,
    previousIdentifier,
    groupHandle,
    chainId,
    hmacProof: input.hmacProof,
    hmacRest: input.hmacRest,
    family,
  })
}

export function buildEditScopePayload(input: EditScopeInput): Uint8Array {
  const { contactName, newScope, previousScope, identifier, groupHandle } = input
  const { chainId, family } = toChainFields(input)
  return writePayload(commands.editScope, {
    contactName: toText({ contactName }),
    scope: toText({ newScope }),
    identifier,
    previousScope: toText({ previousScope }),
    groupHandle,
    chainId,
    hmacProof: input.hmacProof,
    hmacRest: input.hmacRest,
    family,
  })
}

export function buildProvideContactPayload(input: ProvideContactInput): Uint8Array {
  const { contactName, scope, identifier, groupHandle, hmacProof, hmacRest } = input
  const { chainId, family } = toChainFields(input)
  return writePayload(commands.provide, {
    contactName: toText({ contactName }),
    scope: toText({ scope }),
    identifier,
    groupHandle,
    chainId,
    family,
    hmacProof,
    hmacRest,
  })
}

type Fields = Partial<Record<keyof typeof tags, Uint8Array | undefined>>

/** The device may rely on the order of the fields. */
function writePayload({ structure }: ContactsCommand, fields: Fields): Uint8Array {
  const builder = new ByteArrayBuilder()
    .encodeInTLVFromUInt8(tags.structure, structure)
    .encodeInTLVFromUInt8(tags.version, 1)
  for (const [name, value] of Object.entries(fields)) {
    if (value) builder.encodeInTLVFromBuffer(tags[name as keyof typeof tags], value)
  }
  const [error] = builder.getErrors()
  if (error) throw invalid(error.message)
  return builder.build()
}

function toChainFields({ blockchainFamily, chainId }: Chain) {
  const code = familyCodes[blockchainFamily.toLowerCase()]
  if (code === undefined) throw invalid(`Unsupported blockchain family: ${blockchainFamily}`)
  if (chainId === undefined) return { family: Uint8Array.of(code) }
  validateChainId(chainId)
  return {
    family: Uint8Array.of(code),
    chainId: new ByteArrayBuilder().add64BitUIntToData(BigInt(chainId)).build(),
  }
}

/** By its name, which the error tells. */
function toText(field: Record<string, string>): Uint8Array {
  const [[name = '', value = ''] = []] = Object.entries(field)
  validateDeviceAsciiField(name, value, TEXT_BUFFER)
  return new TextEncoder().encode(value)
}

export function validateDeviceAsciiField(
  field: string,
  value: string | undefined,
  buffer: number,
): void {
  if (!value) throw invalid(`${field} must not be empty (firmware rejects empty strings).`)
  const bytes = [...new TextEncoder().encode(value)]
  const subject = `${field} ${JSON.stringify(value)}`
  if (bytes.length > buffer - 1) {
    throw invalid(
      `${subject} is too long: ${bytes.length} bytes encoded (max ${buffer - 1}). The device buffer is ${buffer} bytes including the trailing NUL.`,
    )
  }
  const isPrintable = (byte = 0) => byte >= 0x20 && byte <= 0x7e
  const positions = [...bytes.keys()].filter(index => !isPrintable(bytes[index]))
  if (positions.length === 0) return
  const values = [...new Set(positions.map(index => bytes[index] ?? 0))]
    .sort((a, b) => a - b)
    .map(byte => `0x${byte.toString(16).padStart(2, '0')}`)
  throw invalid(
    `${subject} contains ${positions.length} non-ASCII byte(s) at position(s) [${positions.join(', ')}]: ${values.join(', ')}. The device buffer is byte-level isprint() — only 0x20-0x7E are accepted, no UTF-8 / accents / emoji.`,
  )
}

const MAX_CHAIN_ID = 2n ** 64n - 1n

export function validateChainId(chainId: unknown): void {
  if (typeof chainId !== 'number' && typeof chainId !== 'bigint')
    throw invalid(`chainId must be number or bigint, got ${typeof chainId}.`)
  if (typeof chainId === 'number' && !Number.isInteger(chainId))
    throw invalid(`chainId must be an integer, got ${chainId}.`)
  if (chainId <= 0) throw invalid(`chainId must be positive, got ${chainId}.`)
  if (chainId > MAX_CHAIN_ID)
    throw invalid(`chainId ${chainId} exceeds uint64 range (max ${MAX_CHAIN_ID}).`)
}

const invalid = (message: string) =>
  new DeviceExchangeError({ tag: 'ContactsValidationError', message })

const FIRST_ETHEREUM_PATH = serializeDerivationPath("44'/60'/0'/0/0")

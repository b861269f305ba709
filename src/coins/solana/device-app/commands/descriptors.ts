import { concatBytes } from '@noble/hashes/utils.js'
import type {
  ClearSignContextSuccess,
  SolanaContextType,
} from '#clear-signing/core/clear-sign-context.ts'
import type { SignedDescriptor, SolanaSwapTemplate } from '#clear-signing/core/solana-payloads.ts'
import { readHex } from '#core/encoding/hex.ts'
import type { AppApdu } from '#device/commands/app-request.ts'
import type { CommandResult, CommandSender } from '#device/commands/command.ts'
import { MalformedDeviceDataError, toKitError } from '#device/commands/command-errors.ts'
import { loadCertificateCommand } from '#device/commands/load-certificate.ts'
import { createLogger } from '#device/kit/logger.ts'
import type { MessageInstruction } from '../formats/read-message.ts'
import { askSolanaApp, inParts, readNothing } from './solana-request.ts'

export type SolanaContext = ClearSignContextSuccess<SolanaContextType>
type Payload<Type extends SolanaContextType> = ClearSignContextSuccess<Type>['payload']

type Carriers = {
  /** One list of APDUs for each thing that the app is told. */
  [Type in SolanaContextType]: (
    payload: Payload<Type>,
    instructions: readonly MessageInstruction[],
  ) => AppApdu[][]
}

/** How the app is told each kind of description. Empty ones are left out. */
const carriers: Carriers = {
  SOLANA_TOKEN: ({ solanaTokenDescriptor }) => [signedInOne(0x22, 0x08, solanaTokenDescriptor)],
  SOLANA_TOKEN_INFO: ({ descriptor }) => [signedInOne(0x22, 0x08, descriptor)],
  SOLANA_LIFI: (template, instructions) =>
    findTemplateDescriptors(template, instructions).map(one => signedInOne(0x16, 0x15, one)),
  SOLANA_BASIC_TRUSTED_NAME: name => inSeveral(0x29, name),
  SOLANA_TRUSTED_NAME: name => inSeveral(0x29, name),
  SOLANA_ALT_RESOLUTION: ({ descriptor }) => inSeveral(0x28, descriptor),
  SOLANA_TOKEN_ACCOUNT_STATE: ({ descriptor }) => inSeveral(0x27, descriptor),
  SOLANA_TRANSACTION_CHECK: ({ descriptor }) =>
    inSeveral(0x23, readHex(descriptor) ?? new Uint8Array()),
  SOLANA_ENUM_VARIANT: ({ programId, enumId, variantIndex, descriptor }) => {
    const label = `ENUM_VARIANT for ${programId}:${enumId}:${variantIndex}`
    return inSeveral(0x26, withSignature(descriptor, label))
  },
  SOLANA_INSTRUCTION_INFO({ programId, discriminator, instructionInfo, substructures }) {
    const place = `${programId}:${discriminator}`
    return [
      ...inSeveral(0x24, withSignature(instructionInfo, `INSTRUCTION_INFO for ${place}`)),
      ...substructures.flatMap(({ kind, data }) => {
        const bytes = toBytes(data, `Malformed substructure (kind ${kind}) for ${place}`)
        return inSeveral(0x25, concatBytes(Uint8Array.of(kind), bytes))
      }),
    ]
  },
  // For the signer, not for the device.
  SOLANA_BASIC_FLOW_RULE: () => [],
}

const logger = createLogger(['SignerSolana', 'provideSolanaContext'])

const logTexts: Partial<Record<SolanaContextType, string>> = {
  SOLANA_TOKEN: '[provideTokenContext] Sending token descriptor',
  SOLANA_TOKEN_INFO: '[provideTokenInfoContext] Sending TOKEN_INFO',
  SOLANA_BASIC_TRUSTED_NAME: '[provideTrustedNameContext] Sending TRUSTED_NAME',
  SOLANA_TRUSTED_NAME: '[provideTrustedNameContext] Sending TRUSTED_NAME',
  SOLANA_ALT_RESOLUTION: '[provideAltResolutionContext] Sending ALT_RESOLUTION',
  SOLANA_TOKEN_ACCOUNT_STATE: '[provideTokenAccountStateContext] Sending TOKEN_ACCOUNT_STATE',
  SOLANA_ENUM_VARIANT: '[provideEnumVariantContext] Sending ENUM_VARIANT',
  SOLANA_INSTRUCTION_INFO: '[provideInstructionInfoContext] Sending INSTRUCTION_INFO',
}

/** Gives the device a description, after the certificate of the key that signed it. */
export async function provideSolanaContext(
  device: CommandSender,
  { type, payload, certificate }: SolanaContext,
  instructions: readonly MessageInstruction[],
): Promise<CommandResult<void>> {
  let requests: AppApdu[][]
  try {
    const carry = carriers[type] as Carriers['SOLANA_TOKEN']
    requests = carry(payload as Payload<'SOLANA_TOKEN'>, instructions)
  } catch (error) {
    return { error: toKitError(error) }
  }
  const isCheck = type === 'SOLANA_TRANSACTION_CHECK'
  if (certificate && (requests.length > 0 || isCheck)) {
    const loaded = await device.sendCommand(loadCertificateCommand(certificate))
    if ('error' in loaded) return loaded
  }
  if (isCheck && requests.length === 0) {
    logger.warn('[provideTransactionCheckContext] descriptor could not be parsed, skipping')
  }
  const text = logTexts[type]
  if (text && requests.length > 0) logger.debug(text, { data: payload })
  // The verdict on a transaction may be answered with something.
  const read = isCheck ? () => {} : readNothing
  for (const apdus of requests) {
    const result = await askSolanaApp(device, { apdus, read })
    if ('error' in result) return result
  }
  return { data: undefined }
}

function inSeveral(ins: number, data: Uint8Array): AppApdu[][] {
  return data.length > 0 ? [inParts({ ins }, data)] : []
}

const MOST_DATA = 255

function signedInOne(ins: number, tag: number, descriptor: SignedDescriptor): AppApdu[] {
  const length = descriptor.signature.length / 2
  if (!Number.isInteger(length) || length < 70 || length > 72) {
    throw new MalformedDeviceDataError(`Invalid signature length: ${length} bytes`)
  }
  const data = concatBytes(
    toBytes(descriptor.data, 'Malformed descriptor'),
    Uint8Array.of(tag, length),
    toBytes(descriptor.signature, 'Malformed signature'),
  )
  if (data.length > MOST_DATA) {
    const text = `Descriptor payload too large for short APDU: ${data.length} > ${MOST_DATA}`
    throw new MalformedDeviceDataError(text)
  }
  return [{ ins, data }]
}

const SIGNATURE_TAG = 0x15

function withSignature({ data, signature }: SignedDescriptor, label: string): Uint8Array {
  const descriptor = toBytes(data, `Malformed ${label}`)
  const signed = toBytes(signature, `Missing ${label.replace(' for ', ' signature for ')}`)
  const { length } = signed
  // As in DER: from 128 on, a first byte says how many bytes the length takes.
  const lengthBytes = length < 0x80 ? [length] : length < 0x100 ? [0x81, length] : undefined
  if (!lengthBytes) throw new MalformedDeviceDataError(`Malformed ${label}`)
  return concatBytes(descriptor, Uint8Array.of(SIGNATURE_TAG, ...lengthBytes), signed)
}

function toBytes(text: string, refusal: string): Uint8Array {
  const bytes = readHex(text)
  if (!bytes) throw new MalformedDeviceDataError(refusal)
  return bytes
}

/** In the order of the instructions that they describe. */
export function findTemplateDescriptors(
  { descriptors, instructions: planned }: SolanaSwapTemplate,
  instructions: readonly MessageInstruction[],
): SignedDescriptor[] {
  const left = [...planned]
  return instructions.flatMap(({ programId, data }) => {
    const isMeant = (program: string, discriminator = '') =>
      program === programId && startsWith(data, discriminator)
    // The one that says most of the instruction.
    const [best = ''] = Object.keys(descriptors)
      .filter(key => {
        const [program = '', discriminator] = key.split(':')
        return isMeant(program, discriminator)
      })
      .sort((one, other) => other.length - one.length)
    const described = descriptors[best] ?? []
    // With a limit for its amount, an instruction has another description than without.
    const at = left.findIndex(one => isMeant(one.program_id, one.discriminator_hex))
    const hasLimit = at >= 0 && !!left.splice(at, 1)[0]?.has_basis_point
    const suited = described.filter(one => !!one.has_basis_point === hasLimit)
    return suited.length > 0 ? suited : described
  })
}

/** An empty text fits everything, and one that is no hexadecimal nothing. */
export function startsWith(data: Uint8Array, discriminator: string): boolean {
  if (discriminator === '') return true
  return readHex(discriminator)?.every((byte, index) => data[index] === byte) ?? false
}

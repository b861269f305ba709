import type { ClearSignContextSuccess } from '#clear-signing/core/clear-sign-context.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { hasCutOff } from '#clear-signing/core/undescribed.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { createLogger } from '#device/kit/logger.ts'
import { type SolanaContext, startsWith } from '../commands/descriptors.ts'
import { decodeInstruction } from '../decoder/decode-instruction.ts'
import type { MessageInstruction, SolanaMessage } from '../formats/read-message.ts'
import { checkAccountSchema } from './account-schema.ts'
import { readDescriptor } from './instruction-descriptor.ts'
import { addNeededFacts, type NeededFacts, noFacts } from './needed-facts.ts'
import { isAboutFees, listPrograms } from './program-ids.ts'
import { readTokenPayment } from './token-payment.ts'

type Info = ClearSignContextSuccess<'SOLANA_INSTRUCTION_INFO'>

export type InstructionsInWords = {
  /** Values of enumerations that the instructions use. */
  enumVariants: SolanaContext[]
  instructionInfos: SolanaContext[]
  facts: NeededFacts
  /** Nobody has described what they are asked to do. */
  unrecognizedProgramIds: string[]
  /** A description does not fit what it describes. */
  hasStaleDescriptor: boolean
  /** A service that may know more does not answer. */
  isCutOff: boolean
}

const logger = createLogger(['SignerSolana', 'describeInstructions'])

/** Finds the description of each instruction, and all that the device needs to follow it. */
export async function describeInstructions(
  contextModule: ContextModule,
  deviceModelId: DeviceModelId,
  message: SolanaMessage,
): Promise<InstructionsInWords> {
  const wanted = listPrograms(message).map(programId => ({ programId }))
  const contexts = await contextModule.getContexts({ deviceModelId, instructions: wanted }, [
    'SOLANA_INSTRUCTION_INFO',
  ])
  const infos = contexts.filter(({ type }) => type === 'SOLANA_INSTRUCTION_INFO') as Info[]

  const found = { infos: new Set<Info>(), variants: new Map<string, SolanaContext>() }
  const unrecognized = new Set<string>()
  const facts = noFacts()
  let hasStaleDescriptor = false
  for (const instruction of message.instructions.filter(one => !isAboutFees(one))) {
    const info = findInfo(infos, instruction)
    if (!info) {
      unrecognized.add(instruction.programId)
      continue
    }
    const refusal = describe(instruction, info, found.variants, facts)
    if (refusal) {
      const { programId, discriminator } = info.payload
      logger.warn('A descriptor does not fit', { data: { programId, discriminator, refusal } })
      hasStaleDescriptor = true
    }
    found.infos.add(info)
  }
  logInstructions(message, infos)
  // The app reads payments of tokens by itself, and only lacks the token's name.
  const mint = readTokenPayment(message)?.mintAddress
  if (mint) facts.mints.set(mint, { address: mint })
  return {
    enumVariants: [...found.variants.values()],
    instructionInfos: [...found.infos],
    facts,
    unrecognizedProgramIds: [...unrecognized],
    hasStaleDescriptor,
    isCutOff: hasCutOff(contexts),
  }
}

/** For support: what the device can show, and why not the rest. */
function logInstructions({ instructions, usesLookupTables }: SolanaMessage, infos: Info[]): void {
  const entries = instructions.map(instruction => ({
    programId: instruction.programId,
    accountCount: instruction.accounts.length,
    dataLength: instruction.data.length,
    ...nameInstruction(instruction, infos),
  }))
  const count = (state?: boolean) => entries.filter(one => one.recognized === state).length
  const counts = { skipped: count(), recognized: count(true), unrecognized: count(false) }
  logger.info('[run] transaction instructions', {
    data: { total: entries.length, ...counts, usesAlt: usesLookupTables, entries },
  })
}

type InstructionName = { recognized?: boolean; fn?: string; reason?: string }

function nameInstruction(instruction: MessageInstruction, infos: Info[]): InstructionName {
  const { programId, data } = instruction
  if (isAboutFees(instruction)) return { fn: `compute-budget:0x${data[0]?.toString(16) ?? '??'}` }
  const info = findInfo(infos, instruction)?.payload
  if (info) {
    const fn = info.instructionName || info.discriminator || '(no discriminator)'
    return { recognized: true, fn }
  }
  const isListed = infos.some(({ payload }) => payload.programId === programId)
  return {
    recognized: false,
    reason: isListed ? 'discriminator-not-matched' : 'program-not-in-cal',
  }
}

/** The one that says most of it. */
function findInfo(infos: Info[], { programId, data }: MessageInstruction): Info | undefined {
  const [best] = infos
    .filter(({ payload }) => payload.programId === programId)
    .filter(({ payload }) => startsWith(data, payload.discriminator))
    .sort((one, other) => other.payload.discriminator.length - one.payload.discriminator.length)
  return best
}

/** Why the descriptor is of no use for the instruction; nothing when it is. */
function describe(
  instruction: MessageInstruction,
  { payload, certificate }: Info,
  variants: Map<string, SolanaContext>,
  facts: NeededFacts,
): string | undefined {
  const read = readDescriptor(payload)
  if ('error' in read) return read.error
  const descriptor = read.data
  const mismatch = checkAccountSchema(descriptor.accountSchema, instruction.accounts)
  if (mismatch) return mismatch

  const { programId, enumVariants } = payload
  const decoded = decodeInstruction({ ...descriptor.idlDescriptor, enumVariants }, instruction.data)
  if ('error' in decoded) return decoded.error.message
  for (const { enumId, variantIndex } of decoded.data.selectedEnumVariants) {
    const variant = enumVariants.find(
      one => one.enumId === enumId && one.variantIndex === variantIndex,
    )
    if (!variant) continue
    variants.set(`${programId}:${enumId}:${variantIndex}`, {
      type: 'SOLANA_ENUM_VARIANT',
      payload: { programId, enumId, variantIndex, descriptor: variant.descriptor },
      certificate,
    })
  }
  addNeededFacts(facts, instruction, descriptor, decoded.data)
  return undefined
}

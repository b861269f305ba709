import { z } from 'zod'
import { signingKeys } from '../certificates/signing-keys.ts'
import type { ClearSignContext } from '../core/clear-sign-context.ts'
import {
  defineContextLoader,
  deviceModelSchema,
  type LoaderTools,
  toErrorContext,
} from '../core/context-loader.ts'
import { failure } from '../core/signing-services.ts'
import { loadEach, logFailure, needCertificate } from '../solana-accounts/signed-facts.ts'
import { DEFAULT_NETWORK, getProgramRecord } from './program-record.ts'

const placeShape = { deviceModelId: deviceModelSchema, network: z.string().optional() }
const programIdSchema = z.string().min(1)

/** What the wanted instructions of each program do. */
export function instructionInfoLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'InstructionInfoContextLoader',
    types: ['SOLANA_INSTRUCTION_INFO'],
    input: z.object({
      ...placeShape,
      instructions: z
        .array(z.object({ programId: programIdSchema, discriminator: z.string().optional() }))
        .nonempty(),
    }),
    async load({ deviceModelId, network = DEFAULT_NETWORK, instructions }, logger) {
      const programIds = [...new Set(instructions.map(({ programId }) => programId))]
      logger.debug('[load] Fetching instruction descriptors', {
        data: { network, programs: programIds.length, instructions: instructions.length },
      })
      const certified = needCertificate(
        tools,
        signingKeys.calldata,
        deviceModelId,
        'InstructionInfoContextLoader: certificate',
      ).catch(logFailure(logger.warn, '[load] INSTRUCTION_INFO certificate unavailable'))
      const loadProgram = async (programId: string): Promise<ClearSignContext[]> => {
        const failed = '[load] Failed to fetch instruction descriptors for program'
        const [certificate, { descriptors }] = await Promise.all([
          certified,
          getProgramRecord(tools, programId, network).catch(
            logFailure(logger.warn, failed, { programId }),
          ),
        ])
        const wanted = instructions.filter(one => one.programId === programId)
        const isWanted = (discriminator: string) =>
          wanted.some(one => [undefined, discriminator].includes(one.discriminator))
        return [...descriptors]
          .filter(([discriminator]) => isWanted(discriminator))
          .map(([discriminator, payload]) => {
            if (!(payload instanceof Error)) {
              return { type: 'SOLANA_INSTRUCTION_INFO', payload, certificate }
            }
            const { message } = payload
            logger.warn('[load] INSTRUCTION_INFO descriptor error', {
              data: { programId, discriminator, message },
            })
            return toErrorContext(payload)
          })
      }
      const loaded = await Promise.all(
        programIds.map(programId => loadProgram(programId).catch(error => [toErrorContext(error)])),
      )
      const contexts = loaded.flat()
      logger.debug('[load] Emitted contexts', { data: { count: contexts.length } })
      return contexts
    },
  })
}

/** The chosen values of a program's own enumerations. */
export function enumVariantLoader(tools: LoaderTools) {
  const name = 'EnumVariantContextLoader'
  return defineContextLoader({
    name,
    types: ['SOLANA_ENUM_VARIANT'],
    input: z.object({
      ...placeShape,
      selections: z
        .array(
          z.object({
            programId: programIdSchema,
            enumId: z.string().min(1),
            variantIndex: z.number(),
          }),
        )
        .nonempty(),
    }),
    load({ deviceModelId, network = DEFAULT_NETWORK, selections }, logger) {
      const programIds = new Set(selections.map(({ programId }) => programId))
      logger.debug('[load] Fetching enum variants', {
        data: { network, programs: programIds.size, selections: selections.length },
      })
      const certified = needCertificate(
        tools,
        signingKeys.calldata,
        deviceModelId,
        `${name}: certificate`,
      ).catch(logFailure(logger.warn, '[load] ENUM_VARIANT certificate unavailable'))
      const records = new Map([...programIds].map(id => [id, getProgramRecord(tools, id, network)]))
      return loadEach(selections, async selection => {
        const { programId, enumId, variantIndex } = selection
        const [certificate, record] = await Promise.all([
          certified,
          records
            .get(programId)
            ?.catch(logFailure(logger.warn, '[load] ENUM_VARIANT fetch failed', selection)),
        ])
        const place = `(${programId}, ${enumId}, ${variantIndex})`
        const variant = record?.enumVariants.find(
          one => one.enumId === enumId && one.variantIndex === variantIndex,
        )
        if (!variant) {
          logger.warn('[load] ENUM_VARIANT not found in CAL response', { data: selection })
          throw failure(`${name}: CAL has no enum variant for ${place}`)
        }
        const { descriptor } = variant
        if (!descriptor.signature) {
          const { mode } = tools.config.cal
          logger.warn('[load] ENUM_VARIANT missing signature', { data: { ...selection, mode } })
          throw failure(`${name}: missing '${mode}' signature for ${place}`)
        }
        const payload = { programId, enumId, variantIndex, descriptor }
        return { type: 'SOLANA_ENUM_VARIANT', payload, certificate }
      })
    },
  })
}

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
import { loadEach, needCertificate } from '../solana-accounts/signed-facts.ts'
import { getProgramRecord } from './program-record.ts'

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
    async load({ deviceModelId, network, instructions }) {
      const programIds = [...new Set(instructions.map(({ programId }) => programId))]
      const loadProgram = async (programId: string): Promise<ClearSignContext[]> => {
        const [certificate, { descriptors }] = await Promise.all([
          needCertificate(
            tools,
            signingKeys.calldata,
            deviceModelId,
            'InstructionInfoContextLoader: certificate',
          ),
          getProgramRecord(tools, programId, network),
        ])
        const wanted = instructions.filter(one => one.programId === programId)
        const isWanted = (discriminator: string) =>
          wanted.some(one => [undefined, discriminator].includes(one.discriminator))
        return [...descriptors]
          .filter(([discriminator]) => isWanted(discriminator))
          .map(([, payload]) =>
            payload instanceof Error
              ? toErrorContext(payload)
              : { type: 'SOLANA_INSTRUCTION_INFO', payload, certificate },
          )
      }
      const loaded = await Promise.all(
        programIds.map(programId => loadProgram(programId).catch(error => [toErrorContext(error)])),
      )
      return loaded.flat()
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
    load({ deviceModelId, network, selections }) {
      const programIds = new Set(selections.map(({ programId }) => programId))
      const records = new Map([...programIds].map(id => [id, getProgramRecord(tools, id, network)]))
      return loadEach(selections, async ({ programId, enumId, variantIndex }) => {
        const [certificate, record] = await Promise.all([
          needCertificate(tools, signingKeys.calldata, deviceModelId, `${name}: certificate`),
          records.get(programId),
        ])
        const place = `(${programId}, ${enumId}, ${variantIndex})`
        const variant = record?.enumVariants.find(
          one => one.enumId === enumId && one.variantIndex === variantIndex,
        )
        if (!variant) throw failure(`${name}: CAL has no enum variant for ${place}`)
        const { descriptor } = variant
        if (!descriptor.signature) {
          throw failure(`${name}: missing '${tools.config.cal.mode}' signature for ${place}`)
        }
        const payload = { programId, enumId, variantIndex, descriptor }
        return { type: 'SOLANA_ENUM_VARIANT', payload, certificate }
      })
    },
  })
}

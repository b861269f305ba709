import { z } from 'zod'
import { pickSignature, signedDataSchema } from '#core/crypto-assets/crypto-assets-service.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { LoaderTools } from '../core/context-loader.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'
import type { SolanaInstructionInfo } from '../core/solana-payloads.ts'

/** Nobody has described the program. */
export const InstructionInfoNotFoundError = defineError('InstructionInfoNotFoundError')

// Unverified: the form in which the list describes programs. Field names follow its other records.

const enumVariantSchema = z.object({
  enum_id: z.string(),
  variant_index: z.number(),
  variant_name: z.string().default(''),
  kind: z.number().default(0),
  payload: z.number().optional(),
  size: z.number().optional(),
  descriptor: signedDataSchema,
})

const instructionSchema = z.object({
  name: z.string().optional(),
  descriptor: signedDataSchema,
  substructures: z.array(z.object({ kind: z.number(), data: z.string() })).default([]),
  idl_descriptor: z.object({ type_pool: z.unknown(), root_type: z.unknown() }),
  mint_associations: z.unknown().optional(),
  owner_associations: z.unknown().optional(),
  value_flow_ports: z.unknown().optional(),
  account_resets: z.unknown().optional(),
  display_fields: z.unknown().optional(),
  hide_rules: z.unknown().optional(),
  account_schema: z.unknown().optional(),
})

const programSchema = z.object({
  /** By discriminator. One that cannot be read costs only itself. */
  instructions: z.record(z.string(), z.unknown()),
  enum_variants: z.array(enumVariantSchema).default([]),
  basic_flow_tags: z
    .array(
      z.object({
        discriminator: z.string(),
        rule: z.string(),
        role: z.enum(['required', 'allowed']),
      }),
    )
    .default([]),
})

export type ProgramRecord = {
  programId: string
  descriptors: Map<string, SolanaInstructionInfo | Error>
  enumVariants: SolanaInstructionInfo['enumVariants']
  basicFlowTags: z.infer<typeof programSchema>['basic_flow_tags']
}

const source = 'HttpInstructionInfoDataSource'
export const DEFAULT_NETWORK = 'solana-mainnet'

/** All that the crypto-assets list tells about a program. */
export async function getProgramRecord(
  { config: { cal }, ask }: LoaderTools,
  programId: string,
  network: string | undefined,
): Promise<ProgramRecord> {
  const answer = await ask({
    url: cal.url,
    path: ['programs'],
    params: {
      program_id: programId,
      network: network || DEFAULT_NETWORK,
      output: 'instructions,enum_variants,basic_flow_tags',
      ref: `branch:${cal.branch}`,
    },
  }).catch(failWith(`${source}: Failed to fetch program ${programId}`))
  if (Array.isArray(answer) && answer.length === 0) {
    throw new InstructionInfoNotFoundError(`Nothing describes the program ${programId}`)
  }
  const schema = z.tuple([programSchema], z.unknown())
  const invalid = `${source}: malformed answer for program ${programId}`
  const [program] = readAnswer(answer, schema, { invalid })

  const sign = (signed: z.infer<typeof signedDataSchema>) =>
    pickSignature(signed, cal.mode) ?? { data: signed.data, signature: '' }
  const enumVariants = program.enum_variants.map(variant => ({
    enumId: variant.enum_id,
    variantIndex: variant.variant_index,
    variantName: variant.variant_name,
    kind: variant.kind,
    payload: variant.payload,
    size: variant.size,
    descriptor: sign(variant.descriptor),
  }))
  const readInstruction = (
    discriminator: string,
    record: unknown,
  ): SolanaInstructionInfo | Error => {
    const { data, error } = instructionSchema.safeParse(record)
    if (error) return failure(`${source}: malformed instruction ${programId}:${discriminator}`)
    return {
      programId,
      discriminator,
      instructionName: data.name,
      instructionInfo: sign(data.descriptor),
      substructures: data.substructures,
      enumVariants,
      idlDescriptor: {
        typePool: data.idl_descriptor.type_pool,
        rootType: data.idl_descriptor.root_type,
      },
      mintAssociations: data.mint_associations,
      ownerAssociations: data.owner_associations,
      valueFlowPorts: data.value_flow_ports,
      accountResets: data.account_resets,
      displayFields: data.display_fields,
      hideRules: data.hide_rules,
      accountSchema: data.account_schema,
    }
  }
  const descriptors = new Map(
    Object.entries(program.instructions).map(([discriminator, record]) => [
      discriminator,
      readInstruction(discriminator, record),
    ]),
  )
  return { programId, descriptors, enumVariants, basicFlowTags: program.basic_flow_tags }
}

import { z } from 'zod'
import { signingKeys } from '../certificates/signing-keys.ts'
import { defineContextLoader, deviceModelSchema, type LoaderTools } from '../core/context-loader.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'
import type { SolanaSwapTemplate } from '../core/solana-payloads.ts'
import { logFailure } from './signed-facts.ts'

const source = 'HttpLifiDataSource'

const instructionShape = { program_id: z.string(), discriminator_hex: z.string().optional() }
const templateSchema = z.object({
  instructions: z.array(
    z.object({
      ...instructionShape,
      amount: z.object({ capped_bps: z.unknown() }).partial().nullish(),
    }),
  ),
  descriptors: z.array(
    z.object({
      ...instructionShape,
      descriptor: z.object({
        data: z.string(),
        descriptorType: z.string(),
        descriptorVersion: z.string(),
        signatures: z.record(z.string(), z.string()),
      }),
      has_basis_point: z.boolean().optional(),
    }),
  ),
})

/** What a swap service's prepared transaction does, instruction by instruction. */
export function swapTemplateLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'LifiContextLoader',
    types: ['SOLANA_LIFI'],
    input: z.object({ templateId: z.string().min(1), deviceModelId: deviceModelSchema }),
    async load({ templateId, deviceModelId }, logger) {
      logger.debug('[load] Loading solana Lifi context', { data: { templateId } })
      const template = await getTemplate(tools, templateId).catch(
        logFailure(logger.error, '[_loadInternal] Error loading solana Lifi context'),
      )
      const key = { ...signingKeys.swapTemplate, targetDevice: deviceModelId }
      const certificate = await tools.loadCertificate(key)
      const payload = toPayload(template, tools.config.cal.mode)
      return [{ type: 'SOLANA_LIFI', payload, certificate }]
    },
  })
}

async function getTemplate({ config: { cal }, ask }: LoaderTools, id: string) {
  const answer = await ask({
    url: cal.url,
    path: ['swap_templates'],
    params: { template_id: id, output: 'id,chain_id,instructions,descriptors' },
  }).catch(failWith(`${source}: Failed to fetch transaction descriptors`))
  const schema = z.tuple([templateSchema], z.unknown())
  const invalid = `${source}: no transaction descriptors for id ${id}`
  return readAnswer(answer, schema, { invalid })[0]
}

function toPayload(
  { descriptors, instructions }: z.infer<typeof templateSchema>,
  mode: string,
): SolanaSwapTemplate {
  const byInstruction: SolanaSwapTemplate['descriptors'] = {}
  for (const { program_id, discriminator_hex = '', descriptor, ...flags } of descriptors) {
    const { signatures, ...signed } = descriptor
    const key = `${program_id}:${discriminator_hex}`
    byInstruction[key] ??= []
    byInstruction[key].push({ ...signed, signature: signatures[mode] ?? '', ...flags })
  }
  return {
    descriptors: byInstruction,
    instructions: instructions.map(({ amount, ...instruction }) => ({
      ...instruction,
      ...(amount && { has_basis_point: amount.capped_bps !== undefined }),
    })),
  }
}

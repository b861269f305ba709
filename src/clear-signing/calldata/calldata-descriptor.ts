import { z } from 'zod'
import type { SigningEnvironment } from '#core/crypto-assets/crypto-assets-service.ts'
import { signedDescriptorSchema } from '../core/signed-payload.ts'

/** How a contract call is described, in the first version of the format. */
export function calldataDescriptorSchema(mode: SigningEnvironment) {
  const signed = signedDescriptorSchema(mode)
  return z.object({
    type: z.literal('calldata'),
    version: z.literal('v1'),
    transaction_info: z.object({ descriptor: signed }),
    /** By the id of the enumeration, then by value: both decimal numbers. */
    enums: z.record(z.string(), z.record(z.string(), signed)),
    fields: z.array(fieldSchema),
  })
}

export type CalldataDescriptor = z.infer<ReturnType<typeof calldataDescriptorSchema>>
export type FieldParameter = z.infer<typeof parameterSchema>
export type DescriptorValue = z.infer<typeof valueSchema>
export type BinaryPath = z.infer<typeof binaryPathSchema>

const bounds = { start: z.number().optional(), end: z.number().optional() }

const pathElementSchema = z.discriminatedUnion('type', [
  z.object({ type: z.literal('REF') }),
  z.object({ type: z.literal('TUPLE'), offset: z.number() }),
  z.object({ type: z.literal('ARRAY'), weight: z.number(), ...bounds }),
  z.object({
    type: z.literal('LEAF'),
    leaf_type: z.enum(['ARRAY_LEAF', 'TUPLE_LEAF', 'STATIC_LEAF', 'DYNAMIC_LEAF']),
  }),
  z.object({ type: z.literal('SLICE'), ...bounds }),
])

const binaryPathSchema = z.discriminatedUnion('type', [
  z.object({ type: z.literal('CONTAINER'), value: z.enum(['FROM', 'TO', 'VALUE']) }),
  z.object({ type: z.literal('DATA'), elements: z.array(pathElementSchema) }),
])

const typeOfValue = {
  type_family: z.enum(['UINT', 'INT', 'UFIXED', 'FIXED', 'ADDRESS', 'BOOL', 'BYTES', 'STRING']),
  type_size: z.number().optional(),
}
const valueSchema = z.discriminatedUnion('type', [
  z.object({ ...typeOfValue, type: z.literal('path'), binary_path: binaryPathSchema }),
  z.object({ ...typeOfValue, type: z.literal('constant'), value: z.string() }),
])

const value = valueSchema
const parameterSchema = z.discriminatedUnion('type', [
  z.object({ type: z.enum(['RAW', 'AMOUNT', 'DATETIME', 'DURATION', 'UNIT']), value }),
  z.object({ type: z.literal('ENUM'), value, id: z.unknown().optional() }),
  z.object({ type: z.literal('NFT'), value, collection: value }),
  z.object({ type: z.literal('TOKEN_AMOUNT'), value, token: value.optional() }),
  z.object({
    type: z.literal('TRUSTED_NAME'),
    value,
    types: z.array(z.string()),
    sources: z.array(z.string()),
  }),
  z.object({
    type: z.literal('CALLDATA'),
    value,
    callee: value,
    selector: value.optional(),
    amount: value.optional(),
    spender: value.optional(),
    chainId: value.optional(),
  }),
])

const fieldSchema = z.object({ descriptor: z.string(), param: parameterSchema })

import { base58 } from '@scure/base'
import { z } from 'zod'
import type { SolanaInstructionInfo } from '#clear-signing/core/solana-payloads.ts'
import { readHex } from '#core/encoding/hex.ts'

// What a descriptor tells the signer. Unverified: its codes, and the names of the rules for accounts.

const bytesSchema = (refusal: string) =>
  z.string().transform((text, context) => {
    const bytes = readHex(text)
    if (!bytes) context.addIssue({ code: 'custom', message: `${refusal} "${text}"` })
    return bytes ?? z.NEVER
  })
const indexSchema = z.int().min(0).max(255)

/** Where a value stands: in the descriptor, among the accounts, or in the data. */
const valueSchema = z.discriminatedUnion(
  'source',
  [
    z.object({
      source: z.literal('CONSTANT'),
      data: bytesSchema('invalid CONSTANT hex').transform(base58.encode),
    }),
    z.object({ source: z.literal('ACCOUNT_PATH'), account_index: indexSchema }),
    z.object({ source: z.literal('ARGUMENT_PATH'), argument_path: z.string() }),
  ],
  { error: ({ input }) => `unknown VALUE source "${(input as { source?: unknown })?.source}"` },
)
export type ValueSource = z.infer<typeof valueSchema>

/** Names, or objects that have one. What else it may be is left out. */
const conditionsSchema = z
  .array(z.unknown())
  .default([])
  .transform(conditions =>
    conditions.flatMap(condition => {
      const name = (condition as { kind?: unknown } | null)?.kind ?? condition
      return typeof name === 'string' ? [name] : []
    }),
  )

const accountsSchema = z.object({
  account_indices: z.array(indexSchema),
  /** Where it does not always count. */
  active_when: conditionsSchema,
  /** How a transaction leaves out an account: with the program in its place, or at the end. */
  optional_account_strategy: z
    .enum(['PROGRAM_ID', 'OMITTED'], {
      error: ({ input }) => `unknown optional_account_strategy "${input}"`,
    })
    .default('PROGRAM_ID'),
  token_value: valueSchema.optional(),
})
export type AccountIndices = z.infer<typeof accountsSchema>

const resetSchema = z
  .object({
    account_index: indexSchema,
    value_kind: z.enum(['NATIVE', 'SPL_TOKEN'], {
      error: ({ input }) => `unknown or missing ACCOUNT_RESET value_kind "${input}"`,
    }),
    token: valueSchema.optional(),
    /** Whether the account must have been empty before: of this value, of the chain's own coin. */
    require_pre_balance_zero: z.boolean().default(false),
    require_native_pre_balance_zero: z.boolean().default(false),
  })
  .refine(({ value_kind: kind, token }) => kind !== 'SPL_TOKEN' || token, {
    error: "ACCOUNT_RESET with value_kind 'SPL_TOKEN' is missing the required TOKEN field",
  })

const fieldSchema = z.object({
  value: valueSchema,
  /** Addresses and tokens can be shown by name. */
  format: z.string(),
  types: z.array(z.string()).default([]),
  sources: z.array(z.string()).default([]),
})

const presenceSchema = z.enum(['FORBIDDEN', 'REQUIRED', 'EITHER'])
const policySchema = z.object({ signer: presenceSchema, writable: presenceSchema })
const accountSchema = z.object({
  count_min: indexSchema,
  count_max: indexSchema,
  slots: z.array(policySchema),
  remaining_policy: policySchema,
})
export type AccountSchema = z.infer<typeof accountSchema>

const listOf = <Item extends z.ZodType>(item: Item) => z.array(item).default([])

const descriptorSchema = z.object({
  idlDescriptor: z.object({ typePool: bytesSchema('invalid type pool'), rootType: indexSchema }),
  mintAssociations: listOf(accountsSchema),
  ownerAssociations: listOf(accountsSchema),
  valueFlowPorts: listOf(accountsSchema),
  accountResets: listOf(resetSchema),
  displayFields: listOf(fieldSchema),
  accountSchema,
})
export type InstructionDescriptor = z.infer<typeof descriptorSchema>

/** Or why this signer does not understand it. */
export function readDescriptor(
  payload: SolanaInstructionInfo,
): { data: InstructionDescriptor } | { error: string } {
  const { data, error } = descriptorSchema.safeParse(payload)
  return data ? { data } : { error: z.prettifyError(error) }
}

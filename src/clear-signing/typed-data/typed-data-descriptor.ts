import { z } from 'zod'
import type { SigningEnvironment } from '#core/crypto-assets/crypto-assets-service.ts'
import { CALLDATA_FILTER_TYPES, type TypedDataFilter } from '../core/typed-data-filters.ts'

export type TypedDataDescriptor = z.infer<ReturnType<typeof typedDataDescriptorSchema>>

/**
 * How the device shows messages of one schema to one contract. Unverified: all but the labels and paths.
 * The rest is agreed with the sandbox's service.
 */
export function typedDataDescriptorSchema(mode: SigningEnvironment) {
  const signatures = z
    .looseObject({ [mode]: z.string() })
    .transform(signatures => String(signatures[mode]))
  const field = { path: z.string(), label: z.string(), signatures }

  const fieldSchema = z
    .discriminatedUnion('format', [
      z.object({ ...field, format: z.enum(['raw', 'datetime']) }),
      /** An amount names its token by the same index as the field that holds the token's address. */
      z.object({ ...field, format: z.enum(['token', 'amount']), tokenIndex: z.number() }),
      z.object({
        ...field,
        format: z.literal('trusted-name'),
        types: z.array(z.string()),
        sources: z.array(z.string()),
        typesAndSourcesPayload: z.string(),
      }),
      /** Part of a call that stands inside the message. */
      z.object({ ...field, format: z.enum(CALLDATA_FILTER_TYPES), calldataIndex: z.number() }),
    ])
    .transform(
      ({ format: type, label: displayName, signatures: signature, ...rest }) =>
        ({ ...rest, type, displayName, signature }) as TypedDataFilter,
    )

  return z.object({
    contractName: z.object({ label: z.string(), signatures }),
    fields: z.array(fieldSchema),
    calldatas: z
      .array(
        z.object({
          index: z.number(),
          /** Whether the message's own contract is called, or may spend. */
          isCalleeVerifyingContract: z.boolean().optional(),
          isSpenderVerifyingContract: z.boolean().optional(),
          signatures,
        }),
      )
      .default([]),
  })
}

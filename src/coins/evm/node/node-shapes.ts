import { z } from 'zod'

// What nodes answer, checked and read. Numbers come as "0x…" or as decimal texts.

export const numericText = z
  .string()
  .regex(/^(0x[0-9a-fA-F]+|\d+)$/)
  .transform(text => BigInt(text))

export const safeInteger = z
  .union([z.int().nonnegative(), numericText])
  .refine(value => value <= Number.MAX_SAFE_INTEGER)
  .transform(Number)

const logSchema = z.object({
  address: z.string(),
  data: z.string().regex(/^0x[0-9a-fA-F]*$/),
  topics: z.array(z.string()),
})
export type NodeLog = z.infer<typeof logSchema>

export const receiptSchema = z.object({
  transactionHash: z.string(),
  gasUsed: numericText,
  effectiveGasPrice: numericText.nullish(),
  gasPrice: numericText.nullish(),
  status: safeInteger.nullable(),
  type: safeInteger.nullish(),
  l1Fee: numericText.nullish(),
  contractAddress: z.string().nullish(),
  logs: z.array(logSchema),
})

const callActionSchema = z.object({
  from: z.string(),
  to: z.string(),
  callType: z.string(),
  value: numericText,
})

export const traceSchema = z.object({
  action: z.looseObject({}).transform(action => callActionSchema.safeParse(action).data),
  error: z.string().nullish(),
  result: z.looseObject({ error: z.string().nullish() }).nullish(),
  /** A block's reward belongs to no transaction. */
  transactionHash: z.string().nullish(),
  traceAddress: z.array(z.number()).default([]),
})

import { bytesToHex } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { readHex } from '#core/encoding/hex.ts'

/**
 * In the smallest unit. Libraries for numbers write "1e+21" from there on. Two digits are enough:
 * "1e999999999" would be written out.
 */
const amount = z
  .string()
  .regex(/^(\d{1,80}|\d(\.\d{1,80})?e\+\d\d)$/, 'not an amount')
  .transform(text => new BigNumber(text))
  .refine(value => value.isInteger(), 'not an amount')
const optionalAmount = z.union([z.literal('').transform(() => undefined), amount]).optional()
const text = z.string().optional()
const number = z.int().optional()
const textOrNumber = z.union([z.string(), z.number()]).optional()
const bytes = z
  .string()
  .transform((hex, context) => (hex ? toBytes(hex, context) : new Uint8Array()))
  .optional()

const base = { amount, recipient: z.string() }

/** For families without a form of their own. Another field may be what the receiver needs. */
const payment = z.strictObject({ family: z.string(), ...base, memo: text })

/**
 * What an app may ask each family to sign. Nothing else gets through: a transaction of the wallet has
 * further fields, such as the name to show for the recipient. The order is that of the raw form.
 */
const forms = {
  algorand: z.object({
    family: z.literal('algorand'),
    ...base,
    fees: optionalAmount,
    memo: text,
    mode: text,
    assetId: textOrNumber,
  }),
  bitcoin: z.object({
    family: z.literal('bitcoin'),
    ...base,
    feePerByte: optionalAmount,
    opReturnData: bytes,
  }),
  cosmos: z.object({
    ...base,
    family: z.literal('cosmos'),
    mode: text,
    fees: optionalAmount,
    gas: optionalAmount,
    memo: text,
    sourceValidator: text,
    validators: z.array(z.object({ address: z.string(), amount })).optional(),
  }),
  crypto_org: z.object({
    family: z.literal('crypto_org'),
    ...base,
    fees: optionalAmount,
    mode: text,
  }),
  ethereum: z.object({
    family: z.literal('ethereum'),
    ...base,
    nonce: number,
    data: bytes,
    gasPrice: optionalAmount,
    gasLimit: optionalAmount,
    maxFeePerGas: optionalAmount,
    maxPriorityFeePerGas: optionalAmount,
    sponsored: z.boolean().optional(),
  }),
  polkadot: z.object({
    ...base,
    family: z.literal('polkadot'),
    mode: text,
    fee: optionalAmount,
    era: textOrNumber,
    validators: z.array(z.string()).optional(),
    rewardDestination: text,
    numOfSlashingSpans: number,
  }),
  ripple: z.object({
    family: z.literal('ripple'),
    ...base,
    fee: optionalAmount,
    tag: number,
  }),
  solana: z.object({
    family: z.literal('solana'),
    ...base,
    model: z.object({
      kind: z.string(),
      uiState: z
        .object({
          /** The token account that sends, by the id that the app knows. */
          subAccountId: text,
          memo: text,
          stakeAccAddr: text,
          voteAccAddr: text,
          tokenId: text,
          delegate: z.object({ voteAccAddress: z.string() }).optional(),
        })
        .optional(),
    }),
  }),
  stellar: z.object({
    ...base,
    family: z.literal('stellar'),
    fees: optionalAmount,
    memoType: text,
    memoValue: text,
  }),
  tezos: z.object({
    ...base,
    family: z.literal('tezos'),
    mode: text,
    fees: optionalAmount,
    gasLimit: optionalAmount,
  }),
  tron: z.object({
    ...base,
    family: z.literal('tron'),
    mode: text,
    resource: text,
    duration: number,
    votes: z.array(z.object({ address: z.string(), voteCount: z.number() })).optional(),
  }),
}

type Form = (typeof forms)[keyof typeof forms] | typeof payment
export type RawAppTransaction = z.input<Form>
export type AppTransaction = z.output<Form>

/** A transaction as apps write it: amounts and bytes are texts. Parsing gives an `AppTransaction`. */
export const rawTransactionSchema = z
  .looseObject({ family: z.string() })
  .transform((raw, { issues }): AppTransaction => {
    const { data, error } = getForm(raw.family).safeParse(raw)
    if (data) return dropMissing(data)
    for (const { path, message } of error.issues) {
      issues.push({ code: 'custom', path, message, input: raw })
    }
    return z.NEVER
  })

export function deserializeTransaction(raw: unknown): AppTransaction {
  return rawTransactionSchema.parse(raw)
}

export function serializeTransaction(transaction: AppTransaction): RawAppTransaction {
  const names = Object.keys(getForm(transaction.family).shape)
  const values = transaction as Record<string, unknown>
  return dropMissing(
    Object.fromEntries(names.map(name => [name, toRaw(values[name])])),
  ) as RawAppTransaction
}

function getForm(family: string): Form {
  return Object.hasOwn(forms, family) ? forms[family as keyof typeof forms] : payment
}

function toRaw(value: unknown): unknown {
  if (BigNumber.isBigNumber(value)) return value.toFixed()
  if (value instanceof Uint8Array) return bytesToHex(value)
  if (Array.isArray(value)) return value.map(toRaw)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, toRaw(inner)]))
}

function dropMissing<T extends object>(fields: T): T {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as T
}

function toBytes(hex: string, context: z.RefinementCtx): Uint8Array {
  const read = readHex(hex)
  if (!read) context.addIssue({ code: 'custom', message: 'no bytes in hexadecimal' })
  return read ?? z.NEVER
}

import { z } from 'zod'

/**
 * The explorer of one chain of the family, below `<explorer.url>/blockchain/v4/<explorer id>`.
 * Lists come in pages `{ data, token }`; the token of one page asks for the next.
 */
export const explorerPaths = {
  /** Answers a block. */
  latestBlock: '/blocks/latest',
  /** Answers a block, or null when the chain is not that long. */
  block: (height: number) => `/blocks/${height}`,
  /** Answers a page of transactions. Takes a `PageQuery`. */
  blockTransactions: (height: number) => `/blocks/${height}/transactions`,
  /** Answers a page of transactions. Takes a `TransactionsQuery`. */
  addressTransactions: (address: string) => `/address/${encodeURIComponent(address)}/transactions`,
  /** Answers a page of unspent outputs in blocks. Takes a `PageQuery`. */
  addressUtxos: (address: string) => `/address/${encodeURIComponent(address)}/utxos`,
  transaction: (id: string) => `/transactions/${id}`,
  /** Answers `{ hex }`. */
  transactionHex: (id: string) => `/transactions/${id}/hex`,
  /** POST `{ hex }`, answers `{ id }`. */
  broadcast: '/transactions',
  /** Answers satoshis per 1000 virtual bytes by the number of blocks until the confirmation. */
  fees: '/fees',
  network: '/network',
} as const

export type PageQuery = { batch_size?: number; token?: string }

export type TransactionsQuery = PageQuery & {
  from_height?: number
  /** Only transactions that no block holds yet, in place of the others. */
  pending?: boolean
  /** By block; newest first unless given. */
  order?: 'asc' | 'desc'
}

/** Some explorers write it in capitals, or one part of an answer so and another not. */
export const transactionId = z.string().min(1).toLowerCase()

/** In satoshis. */
const amount = z.union([z.string().regex(/^\d+$/), z.int().nonnegative()]).transform(String)

// The balance is the sum of all transactions, so that none can be left out: they need no more than that
// sum does, and null says as much as a missing field.
const withoutNulls = (value: unknown) =>
  Object.fromEntries(Object.entries(Object(value)).filter(([, part]) => part !== null))

/** What new coins are said to come from. */
export const NO_TRANSACTION = '0'.repeat(64)

const fromNowhere = { output_hash: NO_TRANSACTION, output_index: 0 }
const readInput = (value: unknown) => {
  const input = withoutNulls(value)
  return input.output_hash ? input : { ...input, ...fromNowhere }
}

export const blockSchema = z.object({
  height: z.int().nonnegative(),
  hash: z.string(),
  time: z.string(),
})

const inputSchema = z.preprocess(
  readInput,
  z.object({
    output_hash: transactionId,
    output_index: z.int(),
    sequence: z.int().optional(),
    /** Absent when the output that is spent has none, as the value is when the coins are new. */
    address: z.string().optional(),
    value: amount.optional(),
  }),
)

const outputSchema = z.preprocess(
  withoutNulls,
  z.object({
    output_index: z.int(),
    address: z.string().optional(),
    value: amount,
    /** The block that holds the transaction that spends it. */
    spent_at_height: z.int().optional(),
  }),
)

const readTransaction = (value: unknown) => {
  const transaction = withoutNulls(value)
  return { received_at: Object(transaction.block).time, ...transaction }
}

export const transactionSchema = z.preprocess(
  readTransaction,
  z.object({
    id: transactionId,
    /** Absent while no block holds it. */
    block: blockSchema.optional(),
    received_at: z.string(),
    fees: amount.default('0'),
    inputs: z.array(inputSchema),
    outputs: z.array(outputSchema),
  }),
)

export const transactionPageSchema = z.object({
  data: z.array(transactionSchema),
  token: z.string().nullish(),
})

/** Nothing of an output is taken for granted. */
export const utxoPageSchema = z.object({
  data: z.array(z.unknown()).default([]),
  token: z.string().nullish(),
})

export const transactionHexSchema = z.object({ hex: z.string().regex(/^([0-9a-f]{2})+$/i) })

export const broadcastSchema = z.object({ id: transactionId })

export const feesSchema = z.record(z.string(), z.unknown())

/** Both in whole coins per 1000 virtual bytes. */
export const networkSchema = z.object({
  /** Nodes relay nothing that pays less. */
  relay_fee: z.number().nonnegative(),
  /** A replacement pays at least this for its own size, on top of what it replaces. */
  incremental_fee: z.number().nonnegative(),
})

export type ExplorerBlock = z.infer<typeof blockSchema>
export type ExplorerTransaction = z.infer<typeof transactionSchema>
export type TransactionPage = z.infer<typeof transactionPageSchema>

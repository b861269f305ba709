import { bytesToHex } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext, Fees, Intent } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { addressToKey, isValidMinaAddress } from '../address.ts'
import { MINA_TOKEN } from '../history/list-operations.ts'
import { askRosetta, findOnNode } from '../node/ask-node.ts'

type Plan = { from: string; to: string; isPayment: boolean }

/** As a node wants it described before it tells the fee. */
function buildRosettaOperations({ from, to, isPayment }: Plan, fee: string, value: string) {
  const currency = { symbol: 'MINA', decimals: 9 }
  const build = (index: number, type: string, address: string, rest: object) => ({
    operation_identifier: { index },
    type,
    account: { address, metadata: { token_id: MINA_TOKEN } },
    ...rest,
  })
  const move = (value: string) => ({ amount: { value, currency } })
  const paysFee = build(0, 'fee_payment', from, move(`-${fee}`))
  if (!isPayment) {
    return [
      paysFee,
      build(1, 'delegate_change', from, { metadata: { delegate_change_target: to } }),
    ]
  }
  return [
    paysFee,
    build(1, 'payment_source_dec', from, move(`-${value}`)),
    build(2, 'payment_receiver_inc', to, { related_operations: [{ index: 1 }], ...move(value) }),
  ]
}

const options = z.object({ options: z.record(z.string(), z.unknown()) })
const metadata = z.object({
  metadata: z.object({
    nonce: exactNumber,
    account_creation_fee: exactNumber.nullish(),
  }),
  suggested_fee: z.array(z.object({ value: exactNumber })).min(1),
})

/** Neither fee depends on the amount. */
const ANY = '1'

async function fetchMetadata(context: CoinApiContext, plan: Plan) {
  const operations = buildRosettaOperations(plan, ANY, ANY)
  const question = await askRosetta(context, '/construction/preprocess', options, { operations })
  const hex_bytes = bytesToHex(addressToKey(plan.from))
  const public_keys = [{ hex_bytes, curve_type: 'pallas' }]
  return askRosetta(context, '/construction/metadata', metadata, { ...question, public_keys })
}

/** In the smallest unit. */
const LEAST_FEE = 1_000_000n

/** While an amount is typed. */
const fetchRecentMetadata = createAsyncCache(
  fetchMetadata,
  (_context, { from, to, isPayment }) => `${from} ${to} ${isPayment}`,
  { ttl: 5000 },
)

export async function estimateFees(
  context: CoinApiContext,
  { sender, recipient, type }: Intent,
): Promise<Fees> {
  const isKnown = isValidMinaAddress(recipient)
  // Until somebody is named, the fee is that of a payment to an account that exists.
  const plan = { from: sender, to: isKnown ? recipient : sender, isPayment: type === 'send' }
  const found = await findOnNode(fetchRecentMetadata(context, plan), 'Account not found')
  // Who has no account yet cannot pay even that.
  if (!found) return { value: LEAST_FEE }
  const { suggested_fee, metadata } = found
  const accountCreationFee = (isKnown && metadata.account_creation_fee) || 0n
  return { value: suggested_fee[0]?.value ?? 0n, parameters: { accountCreationFee } }
}

export async function getNextSequence(context: CoinApiContext, address: string): Promise<bigint> {
  const plan = { from: address, to: address, isPayment: true }
  return (await fetchMetadata(context, plan)).metadata.nonce
}

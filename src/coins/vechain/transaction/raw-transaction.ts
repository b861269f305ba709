import { bytesToHex } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { formatExactAmount } from '#core/display/amount-text.ts'
import { readTokenCall } from '#core/encoding/contract-call.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, Crafted } from '#core/model/coin-api.ts'
import type { ReviewRawTransaction } from '#core/model/coin-module-descriptor.ts'
import { toChecksumAddress } from '../address.ts'
import type { Clause } from '../node/ask-node.ts'
import { vtho } from '../vtho.ts'
import { encodeBody, findLastBlock, type VechainBody } from './encode-transaction.ts'

// Embedded apps hand over a transaction as JSON, with its fields named as the network names them.

const hex = z.string().regex(/^0x([0-9a-f]{2})*$/i)
const amount = z.union([z.string().regex(/^(0x[0-9a-f]+|\d+)$/i), z.int().min(0)]).transform(BigInt)
const common = {
  chainTag: z.int().min(0).max(255),
  blockRef: z.string().regex(/^0x[0-9a-f]{16}$/i),
  expiration: z.int().min(0),
  clauses: z.array(
    z.object({
      to: z
        .string()
        .regex(/^0x[0-9a-f]{40}$/i)
        .nullable()
        .default(null),
      value: amount,
      data: hex.default('0x'),
    }),
  ),
  gas: amount,
  dependsOn: hex.nullable().default(null),
  nonce: amount,
}
/** Strict, since a field that is left out could be one that lets somebody else pay. */
const bodySchema = z.union([
  z.strictObject({ ...common, gasPriceCoef: z.int().min(0).max(255).default(0) }),
  z.strictObject({ ...common, maxFeePerGas: amount, maxPriorityFeePerGas: amount }),
])

function readBody(text: string): VechainBody {
  try {
    return bodySchema.parse(JSON.parse(text))
  } catch (cause) {
    throw new Error('Message is not a valid JSON object', { cause })
  }
}

export function craftRawTransaction(_context: CoinApiContext, text: string): Crafted {
  const body = readBody(text)
  return { transaction: bytesToHex(encodeBody(body)), validUntilHeight: findLastBlock(body) }
}

export const reviewRawTransaction: ReviewRawTransaction = ({ transaction }) => {
  const { clauses, gas } = readBody(transaction)
  const value = clauses.reduce((sum, clause) => sum + clause.value, 0n)
  return {
    payments: clauses.flatMap(describePayment),
    spent: toBigNumber(value),
    details: [...clauses.flatMap(describeCall), ['gas', String(gas)]],
  }
}

const isVtho = ({ to }: Clause) => to?.toLowerCase() === vtho.contractAddress.toLowerCase()

function readVthoPayment(clause: Clause) {
  const call = readTokenCall(clause.data)
  return call?.kind === 'transfer' && isVtho(clause) ? call : undefined
}

function describePayment(clause: Clause) {
  const payment = readVthoPayment(clause)
  return [
    ...(clause.value > 0n
      ? [
          {
            amount: toBigNumber(clause.value),
            ...(clause.to && { recipient: toChecksumAddress(clause.to) }),
          },
        ]
      : []),
    ...(payment
      ? [
          {
            recipient: toChecksumAddress(payment.party),
            amount: writeVtho(payment.amount),
          },
        ]
      : []),
  ]
}

const writeVtho = (amount: bigint) => formatExactAmount(vtho.units[0], toBigNumber(amount))

function describeCall(clause: Clause): [string, string][] {
  const { to, data } = clause
  if (data === '0x' || readVthoPayment(clause)) return []
  const contract: [string, string] = ['to', to ? toChecksumAddress(to) : 'new contract']
  const call = readTokenCall(data)
  if (call?.kind !== 'approve') return [contract, ['data', data]]
  const amount = isVtho(clause) ? writeVtho(call.amount) : String(call.amount)
  return [
    contract,
    ['spender', toChecksumAddress(call.party)],
    ['may spend', call.isUnlimited ? 'Unlimited' : amount],
  ]
}

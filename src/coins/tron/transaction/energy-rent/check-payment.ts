import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { findProtobufData, findProtobufNumber } from '#core/encoding/protobuf.ts'
import { buildContract } from '../build-contract.ts'
import { encodeTransaction, hashTransaction } from '../encode-transaction.ts'
import { readContract, readTronTokenCall } from '../read-transaction.ts'
import { EnergyRentError } from './rent-errors.ts'
import type { PlacedOrder } from './rent-service.ts'
import { USDT_TRC20 } from './usdt.ts'

type Agreed = {
  payerAddress: string
  payees: readonly string[]
  /** In millionths of a USDT. */
  price: bigint
}

/** In sun: no transfer of a token needs more. */
const HIGHEST_FEE_LIMIT = 100_000_000n
/** Milliseconds. What can be sent much later might be sent when nobody expects it any more. */
const LONGEST_LIFE = 86_400_000

/**
 * The service has written what the device will sign. It must be the payment that the user agreed to,
 * byte for byte, and nothing else. Gives the time until which the chain takes it.
 */
export function checkRentPayment({ transaction, orderId }: PlacedOrder, agreed: Agreed): number {
  const refuse = (reason: string): never => {
    const message = `The payment for the energy ${reason}`
    throw new EnergyRentError(message, { rule: 'payment', orderId })
  }
  const raw = hexToBytes(transaction.raw_data_hex)
  const call = readTronTokenCall(findProtobufData(readContract(raw).value, 4))
  if (call?.kind !== 'transfer') return refuse('moves no token')
  const { party: recipient, amount } = call
  if (amount !== agreed.price) refuse(`is one of ${amount}, not ${agreed.price}`)
  if (!agreed.payees.includes(recipient)) refuse(`goes to ${recipient}`)

  const readHex = (field: number) => bytesToHex(findProtobufData(raw, field) ?? new Uint8Array())
  const readNumber = (field: number) => findProtobufNumber(raw, field) ?? 0n
  const feeLimit = readNumber(18)
  const expiration = Number(readNumber(8))
  const asExpected = encodeTransaction({
    contract: buildContract({
      intentType: 'transaction',
      type: 'send',
      sender: agreed.payerAddress,
      asset: USDT_TRC20,
      recipient,
      amount,
    }),
    blockId: `${'00'.repeat(6)}${readHex(1)}${readHex(4)}`,
    expiration,
    timestamp: Number(readNumber(14)),
    feeLimit,
  })
  if (bytesToHex(asExpected) !== transaction.raw_data_hex.toLowerCase())
    refuse('does more than pay')
  if (hashTransaction(raw) !== transaction.txID.toLowerCase()) refuse('has another name')
  if (feeLimit > HIGHEST_FEE_LIMIT) refuse(`may burn ${feeLimit} sun`)
  if (expiration > Date.now() + LONGEST_LIFE) refuse('can be sent for too long')
  return expiration
}

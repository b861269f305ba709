import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'

/** A payment of the chain's coin. Amounts are decimal texts, in motes. */
export type CasperTransfer = {
  sender: string
  recipient: string
  amount: string
  /** What the sender pays for it. */
  payment: string
  /** Decimal, or empty. */
  transferId: string
  /** In milliseconds. */
  time: number
  lifetime: number
}

// The chain writes numbers with their lowest byte first.

function number(value: bigint | number, length: number): Uint8Array {
  const digits = BigInt(value).toString(16)
  if (digits.length > 2 * length) throw new RangeError(`${value} has more than ${length} bytes`)
  return hexToBytes(digits.padStart(2 * length, '0')).reverse()
}

const sized = (bytes: Uint8Array) => concatBytes(number(bytes.length, 4), bytes)
const text = (value: string) => sized(utf8ToBytes(value))

/** Where each field begins, and then all of them. */
function table(...fields: Uint8Array[]): Uint8Array {
  let place = 0
  const places = fields.map((field, index) => {
    const entry = concatBytes(number(index, 2), number(place, 4))
    place += field.length
    return entry
  })
  return concatBytes(number(fields.length, 4), ...places, sized(concatBytes(...fields)))
}

function amountBytes(amount: string): Uint8Array {
  const digits = amount === '0' ? '' : BigInt(amount).toString(16)
  const length = Math.ceil(digits.length / 2)
  return concatBytes(Uint8Array.of(length), hexToBytes(digits.padStart(2 * length, '0')).reverse())
}

type Argument = { name: string; bytes: Uint8Array; type: Uint8Array; typeName: unknown }

const listArguments = ({ recipient, amount, transferId }: CasperTransfer): Argument[] => [
  {
    name: 'target',
    bytes: hexToBytes(recipient.toLowerCase()),
    type: Uint8Array.of(0x16),
    typeName: 'PublicKey',
  },
  { name: 'amount', bytes: amountBytes(amount), type: Uint8Array.of(0x08), typeName: 'U512' },
  ...(transferId
    ? [
        {
          name: 'id',
          bytes: concatBytes(Uint8Array.of(1), number(BigInt(transferId), 8)),
          type: Uint8Array.of(0x0d, 0x05),
          typeName: { Option: 'U64' },
        },
      ]
    : []),
]

const CHAIN = 'casper'
const NATIVE = table(Uint8Array.of(0))
const TRANSFER = table(Uint8Array.of(2))
const STANDARD = table(Uint8Array.of(0))

function encodePayload(transfer: CasperTransfer): Uint8Array {
  const given = listArguments(transfer)
  const named = concatBytes(
    Uint8Array.of(0),
    number(given.length, 4),
    ...given.map(({ name, bytes, type }) => concatBytes(text(name), sized(bytes), type)),
  )
  const fields = [named, NATIVE, TRANSFER, STANDARD]
  return table(
    table(Uint8Array.of(0), hexToBytes(transfer.sender.toLowerCase())),
    number(transfer.time, 8),
    number(transfer.lifetime, 8),
    text(CHAIN),
    table(
      Uint8Array.of(0),
      number(BigInt(transfer.payment), 8),
      Uint8Array.of(1),
      Uint8Array.of(1),
    ),
    concatBytes(
      number(fields.length, 4),
      ...fields.map((field, index) => concatBytes(number(index, 2), sized(field))),
    ),
  )
}

/** Its name on the chain, which is also what is signed. */
export const hashTransfer = (transfer: CasperTransfer): Uint8Array =>
  blake2b(encodePayload(transfer), { dkLen: 32 })

/** As the device reads it: without signatures. */
export const encodeUnsigned = (transfer: CasperTransfer): Uint8Array =>
  concatBytes(
    Uint8Array.of(1),
    table(hashTransfer(transfer), encodePayload(transfer), number(0, 4)),
  )

/** As nodes take it. The signature has its curve's byte before it. */
export function toNodeForm(transfer: CasperTransfer, signature: string) {
  const { sender, payment, time, lifetime } = transfer
  const signer = sender.toLowerCase()
  return {
    hash: bytesToHex(hashTransfer(transfer)),
    payload: {
      initiator_addr: { PublicKey: signer },
      timestamp: new Date(time).toISOString(),
      ttl: `${lifetime / 60_000}m`,
      chain_name: CHAIN,
      pricing_mode: {
        PaymentLimited: {
          gas_price_tolerance: 1,
          payment_amount: Number(payment),
          standard_payment: true,
        },
      },
      fields: {
        args: {
          Named: listArguments(transfer).map(({ name, bytes, typeName }) => [
            name,
            { bytes: bytesToHex(bytes), cl_type: typeName },
          ]),
        },
        target: 'Native',
        entry_point: 'Transfer',
        scheduling: 'Standard',
      },
    },
    approvals: [{ signer, signature }],
  }
}

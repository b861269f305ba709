import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { Client } from 'mina-signer'
import { MINA_TOKEN } from '../history/list-operations.ts'

/** What the device signs. Amounts are decimal texts, in the smallest unit. */
export type MinaPayload = {
  txType: 'payment' | 'delegation'
  senderAddress: string
  receiverAddress: string
  amount: string
  fee: string
  nonce: string
  memo: string
  /** The main network. */
  networkId: 1
}

const client = new Client({ network: 'mainnet' })

/** In the two forms that the chain's library has. */
const toCommon = ({ senderAddress: from, receiverAddress: to, fee, nonce, memo }: MinaPayload) => ({
  from,
  to,
  fee,
  nonce,
  memo,
})

type Signature = { field: string; scalar: string }

const HALF = 64

/** As the device gives them, or with the bytes of both numbers turned round. */
function readSignature(hex: string, isLowestFirst: boolean): Signature {
  const read = (half: string) => {
    const bytes = hexToBytes(half)
    return BigInt(`0x${bytesToHex(isLowestFirst ? bytes.toReversed() : bytes)}`).toString()
  }
  return { field: read(hex.slice(0, HALF)), scalar: read(hex.slice(HALF)) }
}

export function verify(payload: MinaPayload, signature: Signature): boolean {
  const { amount, txType, senderAddress: publicKey } = payload
  const common = toCommon(payload)
  try {
    return txType === 'payment'
      ? client.verifyPayment({ data: { ...common, amount }, signature, publicKey })
      : client.verifyStakeDelegation({ data: common, signature, publicKey })
  } catch {
    // It does not take numbers that are too large for a signature.
    return false
  }
}

/** The order of the device's bytes is known by nothing but the check. */
export function findSignature(payload: MinaPayload, hex: string): Signature {
  if (!/^[0-9a-f]{128}$/i.test(hex)) throw new Error('Invalid raw signature input')
  const found = [false, true]
    .map(isLowestFirst => readSignature(hex, isLowestFirst))
    .find(signature => verify(payload, signature))
  if (!found) throw new Error('The device has signed something else')
  return found
}

const toHex = (number: string) =>
  bytesToHex(hexToBytes(BigInt(number).toString(16).padStart(HALF, '0')).toReversed())

/** The text in which nodes take a signed transaction. */
export function writeSigned(payload: MinaPayload, { field, scalar }: Signature): string {
  const { txType, amount, memo, fee, nonce } = payload
  const { senderAddress: from, receiverAddress: to } = payload
  const common = { fee, nonce, memo: memo || null, valid_until: null }
  const isPayment = txType === 'payment'
  return JSON.stringify({
    signature: toHex(field) + toHex(scalar),
    payment: isPayment ? { to, from, token: MINA_TOKEN, amount, ...common } : null,
    stake_delegation: isPayment ? null : { delegator: from, new_delegate: to, ...common },
  })
}

type Common = { fee: string; nonce: string; memo?: string | null }
type Signed = {
  signature: string
  payment: (Common & { to: string; from: string; amount: string }) | null
  stake_delegation: (Common & { delegator: string; new_delegate: string }) | null
}

export function hashSigned(signed: string): string {
  const { signature: hex, payment, stake_delegation: delegation }: Signed = JSON.parse(signed)
  const signature = readSignature(hex, true)
  if (payment) {
    const { to, from, amount, fee, nonce, memo } = payment
    const data = { to, from, amount, fee, nonce, memo: memo ?? '' }
    return client.hashPayment({ data, signature, publicKey: from })
  }
  if (!delegation) throw new Error('Nothing was signed')
  const { delegator: from, new_delegate: to, fee, nonce, memo } = delegation
  const data = { to, from, fee, nonce, memo: memo ?? '' }
  return client.hashStakeDelegation({ data, signature, publicKey: from })
}

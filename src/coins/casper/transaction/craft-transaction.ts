import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { InvalidAddress } from '#core/errors/coin-errors.ts'
import { checkChainTime } from '#core/generic-bridge/chain-time.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { isValidCasperAddress } from '../address.ts'
import { CASPER_DEFAULT_TTL, LARGEST_TRANSFER_ID } from '../config.ts'
import { CasperInvalidTransferId } from '../errors.ts'
import { fetchCasperLatestBlock } from '../node/ask-node.ts'
import { type CasperTransfer, hashTransfer, toNodeForm } from './encode-transaction.ts'
import { CASPER_DEFAULT_FEE } from './estimate-fees.ts'

export const isValidCasperTransferId = (id: string): boolean =>
  id === '' || (/^\d+$/.test(id) && BigInt(id) <= BigInt(LARGEST_TRANSFER_ID))

export const invalidTransferId = () =>
  new CasperInvalidTransferId(undefined, { maxTransferId: LARGEST_TRANSFER_ID })

/** Nothing else may become one. */
export function assertPayment({ intentType, asset }: Intent): void {
  if (intentType === 'staking') throw new Error('casper: staking is not supported')
  if (asset.type !== 'native') {
    throw new Error(`casper: asset type ${asset.type} is not supported`)
  }
}

/** Equal payments in one block would be one and the same: up to a minute tells them apart. */
const chooseTime = (block: Date): number => block.getTime() - Math.floor(Math.random() * 60_000)

export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  assertPayment(intent)
  const { sender, recipient, amount, memo } = intent
  for (const address of [sender, recipient]) {
    if (!isValidCasperAddress(address)) throw new InvalidAddress(`Invalid Address ${address}`)
  }
  const transferId = memo?.value ?? ''
  if (!isValidCasperTransferId(transferId)) throw invalidTransferId()
  // The chain's time: computers whose clock is fast could pay nobody.
  const { time } = await fetchCasperLatestBlock(context)
  checkChainTime(time)
  const transfer: CasperTransfer = {
    sender,
    recipient,
    amount: String(amount),
    payment: String(customFees?.value ?? CASPER_DEFAULT_FEE),
    transferId,
    time: chooseTime(time),
    lifetime: CASPER_DEFAULT_TTL,
  }
  return { transaction: JSON.stringify(transfer) }
}

/** Nodes refuse one of the two signatures that every key can make. */
export function combine(unsigned: string, signatures: string[]): string {
  const [hex = ''] = signatures
  if (signatures.length !== 1 || !/^02[\da-f]{128}$/i.test(hex)) {
    throw new Error('casper: combine expects a 65-byte (tag + signature) hex signature')
  }
  const transfer: CasperTransfer = JSON.parse(unsigned)
  const given = secp256k1.Signature.fromHex(hex.slice(2), 'compact')
  const { ORDER } = secp256k1.Point.Fn
  const signature = given.hasHighS()
    ? new secp256k1.Signature(given.r, ORDER - given.s).toBytes('compact')
    : given.toBytes('compact')
  const key = hexToBytes(transfer.sender.slice(2))
  const digest = sha256(hashTransfer(transfer))
  if (!secp256k1.verify(signature, digest, key, { prehash: false })) {
    throw new Error('The device has signed something else')
  }
  return JSON.stringify(toNodeForm(transfer, `02${bytesToHex(signature)}`))
}

export const hashOf = (signed: string): string => JSON.parse(signed).hash

import { hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext, Crafted, Intent } from '#core/model/coin-api.ts'
import { isValidNearAddress } from '../address.ts'
import { getNearAccessKey, getValidityPeriod } from '../node/ask-node.ts'
import { rememberPools } from '../staking/own-pools.ts'
import { buildNearActions } from './build-actions.ts'
import { attachSignature, encodeTransaction } from './encode-transaction.ts'

export async function craftTransaction(context: CoinApiContext, intent: Intent): Promise<Crafted> {
  const { type: mode, sender, senderPublicKey, recipient: receiverId, sequence } = intent
  if (!senderPublicKey) {
    throw new Error('Near: senderPublicKey is required to craft a transaction')
  }
  if (!receiverId) {
    throw new Error(
      mode === 'send'
        ? 'Near: recipient is required'
        : 'Near: a validator address is required for a staking transaction',
    )
  }
  if (!isValidNearAddress(sender)) throw new Error(`Near: invalid sender address ${sender}`)
  if (!isValidNearAddress(receiverId)) {
    throw new Error(`Near: invalid recipient address ${receiverId}`)
  }
  const [key, period] = await Promise.all([
    getNearAccessKey(context, sender, senderPublicKey),
    getValidityPeriod(context),
  ])
  const nonce = sequence ?? key.nonce + 1n
  const transaction = encodeTransaction({
    signerId: sender,
    publicKey: senderPublicKey,
    nonce,
    receiverId,
    blockHash: key.block_hash,
    actions: buildNearActions({ ...intent, mode }),
  })
  if (mode === 'stake') rememberPools(sender, receiverId)
  return {
    transaction: base64.encode(transaction),
    validUntilHeight: key.block_height + period,
    details: { mode, nonce, receiverId },
  }
}

export function combine(transaction: string, signatures: string[]): string {
  const signature = takeOnlySignature('NEAR', signatures)
  return base64.encode(attachSignature(base64.decode(transaction), hexToBytes(signature)))
}

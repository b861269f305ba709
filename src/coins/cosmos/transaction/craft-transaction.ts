import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { findKeyType, isCosmosAddress } from '../address.ts'
import { getDenom } from '../config.ts'
import { findAccount, getNodeInfo } from '../node/ask-node.ts'
import { buildContent } from './build-messages.ts'
import { encodeTransaction, type SignDocument, writeSignDocument } from './encode-transaction.ts'
import { estimateFees } from './estimate-fees.ts'
import { tryTransaction } from './try-transaction.ts'

/** The transaction is the document that the device signs; what is sent is made of it. */
export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { currencyId } = context
  const { sender } = intent
  if (!isCosmosAddress(sender, currencyId)) {
    throw new Error(`cosmos: invalid sender address: ${sender}`)
  }
  const [account, { chainId }, fees] = await Promise.all([
    findAccount(context, sender),
    getNodeInfo(context),
    completeFees(context, intent, customFees),
  ])
  // Who has coins has a number.
  if (!account) throw new UntrueChainData(`The node does not know ${sender}`)
  const amount =
    fees.value > 0n ? [{ denom: getDenom(currencyId), amount: String(fees.value) }] : []
  const document: SignDocument = {
    ...buildContent(currencyId, intent),
    chain_id: chainId,
    account_number: String(account.number),
    sequence: String(intent.sequence ?? account.sequence),
    fee: { amount, gas: String(fees.gas) },
  }
  return { transaction: writeSignDocument(document) }
}

/** Who has chosen a fee may have named no gas for it, or so little that the fee would be lost. */
async function completeFees(context: CoinApiContext, intent: Intent, fees?: Fees) {
  const gas = fees?.parameters?.gas
  if (fees && typeof gas === 'bigint' && gas > 0n) {
    const attempt = await ifTold(tryTransaction(context, intent))
    const isEnough = !attempt || !('gas' in attempt) || attempt.gas <= gas
    if (isEnough) return { value: fees.value, gas }
  }
  const estimate = await estimateFees(context, intent)
  return { value: fees?.value ?? estimate.value, gas: estimate.parameters.gas }
}

export function combine(
  currencyId: string,
  transaction: string,
  signatures: string[],
  { pubkey }: { pubkey?: string } = {},
): string {
  const signature = takeOnlySignature('Cosmos', signatures)
  if (!pubkey) throw new Error('combine requires the signer public key')
  if (!/^0[23][0-9a-f]{64}$/i.test(pubkey)) {
    throw new Error('combine expects a compressed secp256k1 public key')
  }
  if (!/^[0-9a-f]{128}$/i.test(signature)) {
    throw new Error('combine expects a 64-byte (r‖s) hex signature')
  }
  const document: SignDocument = JSON.parse(transaction)
  const keyType = findKeyType(pubkey, findSender(document), currencyId)
  if (!keyType) throw new Error('The key does not belong to the sender')
  const signed = { publicKey: pubkey, keyType, signature: hexToBytes(signature) }
  return bytesToHex(encodeTransaction(document, signed))
}

function findSender({ msgs: [message] }: SignDocument): string {
  const { msg, ...value } = message?.value ?? {}
  const { from_address, delegator_address } = { ...value, ...(msg as object) } as Record<
    string,
    string
  >
  return from_address ?? delegator_address ?? ''
}

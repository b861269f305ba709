import { FeeNotLoaded } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { findSignature, type MinaPayload, writeSigned } from './encode-transaction.ts'
import { getNextSequence } from './estimate-fees.ts'

export async function craftTransaction(
  context: CoinApiContext,
  { type, sender, recipient, amount, sequence, memo }: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  if (!customFees?.value) throw new FeeNotLoaded()
  const payload: MinaPayload = {
    txType: type === 'send' ? 'payment' : 'delegation',
    senderAddress: sender,
    receiverAddress: type === 'unstake' ? sender : recipient,
    amount: String(type === 'send' ? amount : 0n),
    fee: String(customFees.value),
    nonce: String(sequence ?? (await getNextSequence(context, sender))),
    memo: memo?.value ?? '',
    networkId: 1,
  }
  return { transaction: JSON.stringify(payload) }
}

export function combine(unsigned: string, signatures: string[]): string {
  const payload: MinaPayload = JSON.parse(unsigned)
  return writeSigned(payload, findSignature(payload, signatures[0] ?? ''))
}

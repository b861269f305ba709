import { beginCell, Cell, external, storeMessage } from '@ton/core'
import { openWallet, toBuffer } from '../wallet-contract.ts'

export const EMPTY_SIGNATURE = '00'.repeat(64)

/** The signature stands before what it signs. */
export const addSignature = (unsigned: Cell, signature: string): Cell =>
  beginCell().storeBuffer(toBuffer(signature), 64).storeSlice(unsigned.beginParse()).endCell()

/** The message that brings a signed transfer to the wallet's contract. The first one also opens it. */
export function combine(
  unsigned: string,
  [signature = '']: string[],
  { pubkey }: { pubkey?: string } = {},
): string {
  const order = Cell.fromBase64(unsigned)
  const wallet = openWallet(pubkey)
  const isFirst = readSeqno(order) === 0
  const message = external({
    to: wallet.address,
    init: isFirst ? wallet.init : null,
    body: addSignature(order, signature),
  })
  return beginCell().store(storeMessage(message)).endCell().toBoc().toString('base64')
}

/** Behind the wallet's own number and the time until which the order holds. */
function readSeqno(order: Cell): number {
  const slice = order.beginParse()
  slice.loadBits(64)
  return slice.loadUint(32)
}

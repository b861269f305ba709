import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { encode } from 'ripple-binary-codec'
import type { CoinApiContext, Crafted, Fees } from '#core/model/coin-api.ts'
import { getMemos, isDestinationTag, MAX_DESTINATION_TAG, type XrpIntent } from '../intent.ts'
import { fetchAccountInfo } from '../node/account-info.ts'
import { askNode } from '../node/ask-node.ts'
import { fetchNetworkInfo } from '../node/network-info.ts'

/** Nodes take only one form of each signature. */
const FULLY_CANONICAL = 0x80000000
const LIFETIME_IN_LEDGERS = 20

export async function craftPayment(
  context: CoinApiContext,
  intent: XrpIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  if (intent.intentType !== 'transaction') {
    throw new Error('Only transaction intentType is supported')
  }
  const [sequence, fee, LastLedgerSequence] = await Promise.all([
    intent.sequence ?? getNextSequence(context, intent.sender),
    customFees?.value ?? fetchNetworkInfo(context).then(({ fee }) => fee),
    findLastLedger(context),
  ])
  const payment = {
    TransactionType: 'Payment',
    Account: intent.sender,
    Amount: String(intent.amount),
    Destination: intent.recipient,
    Fee: String(fee),
    Flags: FULLY_CANONICAL,
    Sequence: Number(sequence),
    LastLedgerSequence,
    ...memoFields(intent),
    ...(intent.senderPublicKey && { SigningPubKey: intent.senderPublicKey }),
  }
  return { transaction: encode(payment), validUntilHeight: LastLedgerSequence }
}

function memoFields(intent: XrpIntent) {
  const tag = getMemos(intent).get('destinationTag')
  if (tag !== undefined && !isDestinationTag(tag)) {
    throw new Error(
      `tag is set but is not in a valid format, should be between [0 - ${MAX_DESTINATION_TAG}]`,
    )
  }
  const memos = getMemos(intent).get('memos')
  return {
    ...(tag !== undefined && { DestinationTag: Number(tag) }),
    ...(Array.isArray(memos) && memos.length > 0 && { Memos: memos.map(toMemo) }),
  }
}

/** The ledger keeps memos as bytes: the data comes in hexadecimal already. */
function toMemo(MemoData: string) {
  return { Memo: { MemoData, MemoType: bytesToHex(utf8ToBytes('memo')) } }
}

export async function getNextSequence(context: CoinApiContext, address: string): Promise<bigint> {
  return BigInt((await fetchAccountInfo(context, address, true)).sequence)
}

/** A payment that no ledger takes until then can never happen any more. */
export async function findLastLedger(context: CoinApiContext): Promise<number> {
  const current = await askNode<{ ledger_current_index: number }>(context, 'ledger_current')
  return current.ledger_current_index + LIFETIME_IN_LEDGERS
}

import { Address, type Cell, comment, internal, SendMode } from '@ton/core'
import { ReviewedPaymentChanged } from '#core/errors/coin-errors.ts'
import { checkChainTime } from '#core/generic-bridge/chain-time.ts'
import type { CoinApiContext, Crafted, Fees } from '#core/model/coin-api.ts'
import { JETTON_TRANSFER_COINS } from '../amounts.ts'
import { getComment, isJetton, type TonIntent } from '../intent.ts'
import { writeJettonTransfer } from '../jetton-transfer.ts'
import { fetchTonAccountInfo } from '../node/account-info.ts'
import { fetchLatestBlock } from '../node/latest-block.ts'
import { openWallet, readAddress, toBuffer } from '../wallet-contract.ts'
import { EMPTY_SIGNATURE } from './combine.ts'
import { checkJettonWallet } from './jetton-wallet.ts'

/** Seconds. People read before they confirm on the device. */
const LIFETIME = 600

export async function craftTransaction(
  context: CoinApiContext,
  intent: TonIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const seqno = intent.sequence ?? (await fetchTonAccountInfo(context, intent.sender)).seqno
  if (isWhole(intent) && customFees) {
    await requireBalance(context, { ...intent, sequence: BigInt(seqno) }, customFees)
  }
  if (isJetton(intent)) await checkJettonWallet(context, intent)
  const latest = await fetchLatestBlock(context)
  checkChainTime(latest.time)
  // The user's clock may be slow, and the indexer behind.
  const timeout = Math.max(latest.height, Math.floor(Date.now() / 1000)) + LIFETIME
  const unsigned = await composeTonTransfer(intent, Number(seqno), timeout)
  return { transaction: unsigned.toBoc().toString('base64'), validUntilHeight: timeout }
}

/** The order names no amount: whatever lies in the wallet goes, and the device cannot tell how much. */
async function requireBalance(
  context: CoinApiContext,
  { sender, sequence, amount }: TonIntent,
  { value }: Fees,
): Promise<void> {
  const { balance, seqno } = await fetchTonAccountInfo(context, sender)
  // Behind a pending transfer, nobody knows the balance yet.
  if (BigInt(seqno) !== sequence) return
  const surplus = BigInt(balance) - amount - value
  // Strangers send crumbs, and fees are estimates.
  if (surplus > value || surplus < -value) throw new ReviewedPaymentChanged()
}

const isWhole = (intent: TonIntent): boolean => !!intent.useAllAmount && !isJetton(intent)

/** What the owner signs: the order to the wallet's contract to send one message. */
export async function composeTonTransfer(
  intent: TonIntent,
  seqno: number,
  timeout: number,
): Promise<Cell> {
  const recipient = readAddress(intent.recipient)
  if (!recipient) throw new Error(`[ton] ${intent.recipient} is no address`)
  const wallet = openWallet(intent.senderPublicKey)
  if (!wallet.address.equals(Address.parse(intent.sender))) {
    throw new Error(`[ton] the key is not that of ${intent.sender}`)
  }
  const body = await wallet.createTransfer({
    seqno,
    timeout,
    sendMode: isWhole(intent)
      ? SendMode.CARRY_ALL_REMAINING_BALANCE
      : SendMode.PAY_GAS_SEPARATELY | SendMode.IGNORE_ERRORS,
    messages: [isJetton(intent) ? askJettonWallet(intent, recipient) : payCoins(intent, recipient)],
    signer: async () => toBuffer(EMPTY_SIGNATURE),
  })
  const order = body.beginParse()
  order.loadBits(512) // the empty signature
  return order.asCell()
}

function payCoins(intent: TonIntent, to: Address) {
  const text = getComment(intent)?.text
  return internal({
    to,
    value: intent.useAllAmount ? 0n : intent.amount,
    // The readable form says whether coins shall come back when nobody is there.
    bounce:
      !Address.isFriendly(intent.recipient) || Address.parseFriendly(intent.recipient).isBounceable,
    body: text ? comment(text) : null,
  })
}

function askJettonWallet(intent: TonIntent, recipient: Address) {
  const { data, amount, sender } = intent
  const to = data?.type === 'jetton' ? data.wallet : undefined
  if (!to) throw new Error('[ton] jetton wallet not found')
  const text = getComment(intent)?.text ?? ''
  return internal({
    to,
    value: JETTON_TRANSFER_COINS,
    bounce: true,
    body: writeJettonTransfer({ amount, recipient, owner: Address.parse(sender), text }),
  })
}

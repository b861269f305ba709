import { Address, type Cell, comment, internal, SendMode } from '@ton/core'
import type { CoinApiContext, Crafted } from '#core/model/coin-api.ts'
import { JETTON_TRANSFER_COINS } from '../amounts.ts'
import { fetchTonAccountInfo } from '../node/account-info.ts'
import { openWallet, readAddress, toBuffer } from '../wallet-contract.ts'
import { getComment, isJetton, type TonIntent } from './intent.ts'
import { writeJettonTransfer } from './jetton-transfer.ts'
import { EMPTY_SIGNATURE } from './signed-message.ts'

/** Seconds. People read before they confirm on the device. */
const LIFETIME = 600

export async function craftTransaction(
  context: CoinApiContext,
  intent: TonIntent,
): Promise<Crafted> {
  const seqno = intent.sequence ?? (await fetchTonAccountInfo(context, intent.sender)).seqno
  const timeout = Math.floor(Date.now() / 1000) + LIFETIME
  const unsigned = await composeTonTransfer(intent, Number(seqno), timeout)
  return { transaction: unsigned.toBoc().toString('base64'), validUntilHeight: timeout }
}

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
  const isWhole = !!intent.useAllAmount && !isJetton(intent)
  const body = await wallet.createTransfer({
    seqno,
    timeout,
    sendMode: isWhole
      ? SendMode.CARRY_ALL_REMAINING_BALANCE
      : SendMode.PAY_GAS_SEPARATELY | SendMode.IGNORE_ERRORS,
    messages: [isJetton(intent) ? askJettonWallet(intent, recipient) : payCoins(intent, recipient)],
    signer: async () => toBuffer(EMPTY_SIGNATURE),
  })
  return body.beginParse().skip(512).asCell()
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

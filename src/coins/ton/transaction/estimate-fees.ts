import type { CoinApiContext, Fees } from '#core/model/coin-api.ts'
import { JETTON_TRANSFER_COINS } from '../amounts.ts'
import { isJetton, type TonIntent } from '../intent.ts'
import { fetchTonAccountInfo } from '../node/account-info.ts'
import { postToNode } from '../node/ask-node.ts'
import { openWallet, readAddress } from '../wallet-contract.ts'
import { addSignature, EMPTY_SIGNATURE } from './combine.ts'
import { composeTonTransfer } from './craft-transaction.ts'

type Estimate = {
  source_fees: { fwd_fee: number; gas_fee: number; in_fwd_fee: number; storage_fee: number }
}

/** Stands for a recipient that is not typed yet. Nothing is ever signed with it. */
const NOBODY = `0:${'0'.repeat(64)}`

export async function estimateTonFees(context: CoinApiContext, intent: TonIntent): Promise<Fees> {
  const { sender, senderPublicKey } = intent
  const { seqno, status } = await fetchTonAccountInfo(context, sender)
  const recipient = readAddress(intent.recipient) ? intent.recipient : NOBODY
  const unsigned = await composeTonTransfer({ ...intent, recipient }, seqno, 2 ** 32 - 1)
  const { init } = openWallet(senderPublicKey)
  const { source_fees: fees } = await postToNode<Estimate>(context, '/estimateFee', {
    address: sender,
    body: addSignature(unsigned, EMPTY_SIGNATURE).toBoc().toString('base64'),
    ignore_chksig: true,
    ...(status !== 'active' && {
      init_code: init.code.toBoc().toString('base64'),
      init_data: init.data.toBoc().toString('base64'),
    }),
  })
  const { fwd_fee, gas_fee, in_fwd_fee, storage_fee } = fees
  return {
    value: isJetton(intent)
      ? JETTON_TRANSFER_COINS
      : BigInt(fwd_fee + gas_fee + in_fwd_fee + storage_fee),
  }
}

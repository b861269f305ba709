import { BigNumber } from '#core/amounts/big-number.ts'
import type { EditType } from '#core/model/account-bridge.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import { getReplacementFloor } from '../build/replacement/replacement-floor.ts'
import {
  fetchSpendingTransaction,
  type SpendingTransaction,
} from '../build/replacement/spending-transaction.ts'
import { fromSatoshis } from '../build/satoshis.ts'
import { CHANGE_BRANCH, getNewAddress } from '../engine/xpub-engine.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import { getNetworkInfo } from '../node/network-info.ts'
import { type BitcoinTransaction, UtxoPickingStrategy } from '../transaction.ts'
import { getMinBumpRatio } from './replacement.ts'
import { findSentPayment, type SentPayment } from './sent-payment.ts'

export type EditPatch = Partial<BitcoinTransaction>

/** Makes a new payment one that takes the place of a pending one, which `replaceTxId` names. */
export async function getEditTransactionPatch(edit: {
  account: BitcoinAccount
  transaction: BitcoinTransaction
  editType: EditType
}): Promise<EditPatch> {
  const { account, transaction, editType } = edit
  const { replaceTxId } = transaction
  if (!replaceTxId) throw new Error('There is no transaction to replace')
  return editType === 'cancel'
    ? buildCancelPatch(account, replaceTxId)
    : buildSpeedUpPatch(account, replaceTxId)
}

/** The same payment with a higher fee. */
export async function buildSpeedUpPatch(account: BitcoinAccount, id: string): Promise<EditPatch> {
  const { patch, sent } = await loadReplacement(account, id)
  const [recipient, ...others] = sent.recipients
  if (!recipient || others.length > 0)
    throw new Error('Only a payment to one address can be sped up')
  return { ...patch, recipient, amount: sent.amount, opReturnData: sent.opReturnData }
}

/** The same coins back to the account. */
export async function buildCancelPatch(account: BitcoinAccount, id: string): Promise<EditPatch> {
  const { patch, replaced, sent } = await loadReplacement(account, id)
  const firstValue = replaced.outputs.find(({ value }) => value > 0n)?.value ?? 0n
  const amount = sent.amount.gt(0) ? sent.amount : fromSatoshis(firstValue)
  return { ...patch, recipient: patch.changeAddress, amount, opReturnData: undefined }
}

/** In satoshis per virtual byte; null when the transaction cannot be replaced. */
export async function getOldFeeRate(account: BitcoinAccount, id: string): Promise<number | null> {
  try {
    return (await fetchReplaced(account, id)).floor.oldFeeRate
  } catch {
    return null // it only tells people what they paid
  }
}

type Replacement = { patch: EditPatch; replaced: SpendingTransaction; sent: SentPayment }

async function loadReplacement(account: BitcoinAccount, id: string): Promise<Replacement> {
  const { xpub: engine } = getBitcoinWalletAccount(account)
  const { replaced, floor } = await fetchReplaced(account, id)
  const networkInfo = await getNetworkInfo(account.currency.id)
  const feePerByte = new BigNumber(floor.leastFeeRate)
  const level = networkInfo.feeItems.items.find(item => item.feePerByte.eq(feePerByte))
  const { address: changeAddress } = await getNewAddress(engine, CHANGE_BRANCH)
  const patch: EditPatch = {
    family: 'bitcoin',
    rbf: true,
    replaceTxId: id,
    useAllAmount: false,
    feesStrategy: level?.speed ?? 'custom',
    feePerByte,
    networkInfo,
    changeAddress,
    // A replacement spends what the other one spends, so there is nothing to exclude.
    utxoStrategy: { strategy: UtxoPickingStrategy.OPTIMIZE_SIZE, excludeUTXOs: [] },
  }
  return { patch, replaced, sent: findSentPayment(replaced.outputs, engine) }
}

async function fetchReplaced({ currency }: BitcoinAccount, id: string) {
  const explorer = getExplorer(currency.id)
  const replaced = await fetchSpendingTransaction(explorer, id)
  const floor = await getReplacementFloor(explorer, replaced, getMinBumpRatio(currency.id))
  return { replaced, floor }
}

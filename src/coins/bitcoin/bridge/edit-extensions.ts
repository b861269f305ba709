import { log } from '#core/log/log.ts'
import type { BridgeExtensions, EditType } from '#core/model/account-bridge.ts'
import type { BitcoinAccount } from '../account.ts'
import { isWithoutExplorer } from '../errors.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import type { BitcoinTransaction } from '../transaction.ts'
import { getEditTransactionPatch } from './edit-patches.ts'
import { signalsReplacement } from './replacement.ts'
import { getTransactionStatus } from './transaction-status.ts'

type EditMember =
  | 'isEditableOperation'
  | 'getEditTransactionPatch'
  | 'hasMinimumFundsToSpeedUp'
  | 'hasMinimumFundsToCancel'
  | 'isTransactionConfirmed'

/** The members of the account's bridge that replace a pending transaction. */
export const editExtensions: Pick<
  BridgeExtensions<BitcoinTransaction, BitcoinAccount>,
  EditMember
> = {
  /** Of a missing payment, the explorer does not know what to replace. */
  isEditableOperation: ({ currency }, { blockHeight, type, missingSince }) =>
    !blockHeight && !missingSince && type !== 'IN' && signalsReplacement(currency.id),
  getEditTransactionPatch,
  hasMinimumFundsToSpeedUp: ({ mainAccount, transaction }) =>
    canReplace(mainAccount, transaction, 'speedup'),
  hasMinimumFundsToCancel: ({ mainAccount, transaction }) =>
    canReplace(mainAccount, transaction, 'cancel'),
  async isTransactionConfirmed({ currency, hash }) {
    return (await getExplorer(currency.id).fetchUtxoTx(hash)).block !== undefined
  },
}

async function canReplace(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
  editType: EditType,
): Promise<boolean> {
  try {
    const patch = await getEditTransactionPatch({ account, transaction, editType })
    const { errors } = await getTransactionStatus(account, { ...transaction, ...patch })
    return Object.keys(errors).length === 0
  } catch (error) {
    if (isWithoutExplorer(error)) throw error
    // Such as for a payment to several addresses, which can only be cancelled.
    log('bitcoin', `no ${editType} of ${transaction.replaceTxId}`, error)
    return false
  }
}

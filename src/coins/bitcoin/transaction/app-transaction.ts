import type {
  PlatformAdapter,
  SignFlowInfos,
  WalletApiAdapter,
} from '#core/model/coin-module-descriptor.ts'
import { type BitcoinTransaction, createTransaction } from '../transaction.ts'

type AppField = 'amount' | 'recipient' | 'feePerByte' | 'opReturnData' | 'changeAddress'
/** What embedded apps ask the wallet to sign. */
type AppTransaction = Partial<Pick<BitcoinTransaction, AppField>>

export const bitcoinAppAdapter: WalletApiAdapter & PlatformAdapter = {
  getWalletAPITransactionSignFlowInfos: ({ walletApiTransaction }) =>
    toSignFlowInfos(walletApiTransaction),
  getPlatformTransactionSignFlowInfos: toSignFlowInfos,
}

function toSignFlowInfos(transaction: AppTransaction): SignFlowInfos {
  const { amount, recipient, feePerByte, opReturnData, changeAddress } = transaction
  const hasFeesProvided = !!feePerByte
  const kovaTx: BitcoinTransaction = {
    ...createTransaction(),
    ...(amount && { amount }),
    ...(recipient && { recipient }),
    // A rate that comes with the request belongs to none of the fee levels.
    ...(feePerByte && { feePerByte, feesStrategy: null }),
    ...(opReturnData && { opReturnData }),
    ...(changeAddress && { changeAddress }),
  }
  return { canEditFees: true, hasFeesProvided, kovaTx }
}

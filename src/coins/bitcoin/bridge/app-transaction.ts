import type {
  PlatformAdapter,
  SignFlowInfos,
  WalletApiAdapter,
} from '#core/model/coin-module-descriptor.ts'
import { type BitcoinTransaction, createTransaction } from '../model/transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Partial<
  Pick<BitcoinTransaction, 'amount' | 'recipient' | 'feePerByte' | 'opReturnData' | 'changeAddress'>
>

export const bitcoinAppAdapter: WalletApiAdapter & PlatformAdapter = {
  getWalletAPITransactionSignFlowInfos: ({ walletApiTransaction }) => {
    const { amount, recipient, feePerByte, opReturnData, changeAddress }: AppTransaction =
      walletApiTransaction
    const fields = { amount, recipient, feePerByte, opReturnData, changeAddress }
    const given = Object.entries(fields).filter(([, value]) => value)
    return toSignFlowInfos({ ...createTransaction(), ...Object.fromEntries(given) })
  },
  getPlatformTransactionSignFlowInfos: ({ amount, recipient, feePerByte }: AppTransaction) =>
    toSignFlowInfos({ family: 'bitcoin', amount, recipient, feePerByte }),
}

/** A rate that comes with the request belongs to none of the fee levels. */
function toSignFlowInfos(transaction: Partial<BitcoinTransaction>): SignFlowInfos {
  const hasFeesProvided = !!transaction.feePerByte
  return {
    canEditFees: true,
    hasFeesProvided,
    kovaTx: { ...transaction, ...(hasFeesProvided && { feesStrategy: null }) },
  }
}

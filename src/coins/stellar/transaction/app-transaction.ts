import type { BigNumber } from '#core/amounts/big-number.ts'
import type {
  PlatformAdapter,
  SignFlowInfos,
  WalletApiAdapter,
} from '#core/model/coin-module-descriptor.ts'
import type { StellarTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Pick<StellarTransaction, 'family' | 'amount' | 'recipient'> & {
  fees?: BigNumber
  memoType?: string
  memoValue?: string
}

export const stellarAppAdapter: WalletApiAdapter & PlatformAdapter = {
  getWalletAPITransactionSignFlowInfos: ({ walletApiTransaction }) =>
    toSignFlowInfos(walletApiTransaction),
  getPlatformTransactionSignFlowInfos: toSignFlowInfos,
}

function toSignFlowInfos(asked: AppTransaction): SignFlowInfos {
  const { amount, recipient, fees, memoType, memoValue } = asked
  return {
    canEditFees: true,
    hasFeesProvided: !!fees,
    kovaTx: {
      family: 'stellar',
      amount,
      recipient,
      ...(fees && { fees }),
      ...(memoValue && { memoType: memoType ?? 'MEMO_TEXT', memoValue }),
    },
  }
}

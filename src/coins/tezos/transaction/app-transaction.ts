import type { BigNumber } from '#core/amounts/big-number.ts'
import type { WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import type { TezosTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Pick<TezosTransaction, 'amount' | 'recipient' | 'mode'> & {
  fees?: BigNumber
  gasLimit?: BigNumber
}

export const tezosAppAdapter: WalletApiAdapter = {
  getWalletAPITransactionSignFlowInfos: ({ walletApiTransaction }) => {
    const { amount, recipient, mode, fees, gasLimit }: AppTransaction = walletApiTransaction
    return {
      canEditFees: true,
      hasFeesProvided: !!fees,
      kovaTx: {
        family: 'tezos',
        amount,
        recipient,
        ...(mode && { mode }),
        ...(fees && { fees }),
        ...(gasLimit && { gasLimit }),
      },
    }
  },
}

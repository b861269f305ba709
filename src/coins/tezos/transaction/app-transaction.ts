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
    const {
      amount,
      recipient,
      mode = 'send',
      fees,
      gasLimit,
    }: AppTransaction = walletApiTransaction
    return {
      canEditFees: true,
      hasFeesProvided: !!fees,
      kovaTx: {
        family: 'tezos',
        amount,
        // All else happens to the account itself, which some apps name here.
        recipient: mode === 'send' || mode === 'delegate' ? recipient : '',
        mode,
        ...(fees && { fees }),
        ...(gasLimit && { gasLimit }),
      },
    }
  },
}

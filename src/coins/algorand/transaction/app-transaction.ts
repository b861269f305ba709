import type { BigNumber } from '#core/amounts/big-number.ts'
import type { WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import { getAsaIdFromTokenId } from '../assets.ts'
import type { AlgorandTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Pick<AlgorandTransaction, 'amount' | 'recipient' | 'mode' | 'memo'> & {
  fees?: BigNumber
  /** The number of the asset, or the token's id. */
  assetId?: string | number
}

export const algorandAppAdapter: WalletApiAdapter = {
  getWalletAPITransactionSignFlowInfos({ walletApiTransaction }) {
    const {
      amount,
      recipient,
      mode = 'send',
      memo,
      fees,
      assetId,
    }: AppTransaction = walletApiTransaction
    const asset = String(assetId ?? '')
    const assetReference = getAsaIdFromTokenId(asset) ?? asset
    return {
      canEditFees: false,
      hasFeesProvided: !!fees,
      kovaTx: {
        family: 'algorand',
        mode,
        amount,
        // All else happens to the account itself, whose address some apps give here.
        recipient: mode === 'send' ? recipient : '',
        ...(memo && { memo }),
        ...(fees && { fees }),
        ...(assetReference && { assetReference }),
      },
    }
  },
}

import type { BigNumber } from '#core/amounts/big-number.ts'
import type {
  PlatformAdapter,
  SignFlowInfos,
  WalletApiAdapter,
} from '#core/model/coin-module-descriptor.ts'
import type { XrpTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Pick<XrpTransaction, 'amount' | 'recipient' | 'tag'> & { fee?: BigNumber }

export const xrpAppAdapter: WalletApiAdapter & PlatformAdapter = {
  getWalletAPITransactionSignFlowInfos: ({ walletApiTransaction }) =>
    toSignFlowInfos(walletApiTransaction),
  getPlatformTransactionSignFlowInfos: toSignFlowInfos,
}

function toSignFlowInfos({ fee, ...transaction }: AppTransaction): SignFlowInfos {
  return {
    canEditFees: true,
    hasFeesProvided: !!fee,
    kovaTx: { ...transaction, family: 'xrp', ...(fee && { fees: fee }) },
  }
}

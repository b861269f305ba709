import type { BigNumber } from '#core/amounts/big-number.ts'
import type { PlatformAdapter, WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import type { PolkadotMode, PolkadotTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Pick<
  PolkadotTransaction,
  'amount' | 'recipient' | 'mode' | 'validators' | 'rewardDestination'
> & { fee?: BigNumber; era?: string | number; numOfSlashingSpans?: number }

export const polkadotAppAdapter: WalletApiAdapter & PlatformAdapter = {
  getWalletAPITransactionSignFlowInfos({ walletApiTransaction }) {
    const asked: AppTransaction = walletApiTransaction
    const { amount, recipient, mode, fee, era, rewardDestination, validators } = asked
    const { numOfSlashingSpans: numSlashingSpans } = asked
    const kovaTx: Partial<PolkadotTransaction> = {
      family: 'polkadot',
      ...(amount && { amount }),
      ...(recipient && { recipient: findPaid(mode, recipient) }),
      ...(mode && { mode }),
      ...(era && { era: String(era) }),
      ...(rewardDestination && { rewardDestination }),
      ...(validators && { validators }),
      ...(numSlashingSpans && { numSlashingSpans }),
    }
    // An app can only guess it: the chain takes what its nodes tell.
    return { canEditFees: true, hasFeesProvided: !!fee, kovaTx }
  },
  getPlatformTransactionSignFlowInfos: ({ era, ...transaction }: AppTransaction) => ({
    canEditFees: false,
    hasFeesProvided: false,
    kovaTx: {
      ...transaction,
      recipient: findPaid(transaction.mode, transaction.recipient),
      ...(era && { era: String(era) }),
    },
  }),
}

/** Stakes go to nobody, though some apps name the account itself. */
const findPaid = (mode: PolkadotMode = 'send', recipient: string): string =>
  mode === 'send' ? recipient : ''

import type { BigNumber } from '#core/amounts/big-number.ts'
import { buildTextMemo } from '#core/coin-modules/family-memo.ts'
import type { WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import type { CosmosMode, CosmosTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Pick<CosmosTransaction, 'amount' | 'recipient' | 'memo'> & {
  mode?: string
  fees?: BigNumber
  gas?: BigNumber
  /** Of a stake that moves. */
  sourceValidator?: string
  validators?: { address: string; amount: BigNumber }[]
}

export const cosmosAppAdapter: WalletApiAdapter = {
  getWalletAPITransactionSignFlowInfos: ({ walletApiTransaction }) => {
    const asked: AppTransaction = walletApiTransaction
    const { amount, recipient, memo, fees, gas, validators: [validator] = [] } = asked
    const mode = (
      asked.mode === 'claimRewardCompound' ? 'compoundReward' : (asked.mode ?? 'send')
    ) as CosmosMode
    const kovaTx: Partial<CosmosTransaction> = {
      family: 'cosmos',
      amount,
      // Some apps name the account itself.
      recipient: mode === 'send' ? recipient : '',
      mode,
      ...(fees && { fees }),
      ...(gas && { gas }),
      ...(memo !== undefined && buildTextMemo(memo)),
    }
    if (mode !== 'send') {
      const { address = '' } = validator ?? {}
      const isMoving = mode === 'redelegate'
      kovaTx.valAddress = isMoving ? (asked.sourceValidator ?? '') : address
      if (isMoving) kovaTx.dstValAddress = address
      const takesShare = isMoving || mode === 'undelegate' || mode === 'compoundReward'
      if (validator && takesShare) kovaTx.amount = validator.amount
    }
    return { canEditFees: true, hasFeesProvided: !!fees, kovaTx }
  },
}

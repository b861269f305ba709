import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { SendFlowState } from '../flow-types.ts'

/**
 * What the payment can spend of an account with several balances: null while that is not known.
 * Nothing for all other accounts.
 */
export function findChosenBalance({
  account: { account, parentAccount },
  transaction: { transaction },
}: SendFlowState): BigNumber | null | undefined {
  if (!account || !transaction) return undefined
  const config = sendFeatures.getBalanceTypeConfig(getMainAccount(account, parentAccount).currency)
  const chosenId = config?.getSelectedOptionId(transaction)
  return config?.getOptions({ account }).find(({ id }) => id === chosenId)?.balance
}

import { getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { BalanceTypeConfig } from '#core/model/send-features.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'
import { useFlowProperties } from '../../flow/session/use-flow-properties.ts'
import { BalanceTypeScreen } from './balance-type-screen.tsx'
import { useBalanceTypeOptions } from './use-balance-type-options.ts'

/** The screen of `BALANCE_TYPE`. */
export function BalanceTypeContainer() {
  const { state } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction } = state.transaction
  if (!account || !transaction) return null
  const config = sendFeatures.getBalanceTypeConfig(getMainAccount(account, parentAccount).currency)
  return (
    config && (
      <Choice
        account={account}
        parentAccount={parentAccount}
        transaction={transaction}
        config={config}
      />
    )
  )
}

type ChoiceProps = {
  account: AccountLike
  parentAccount: Account | null | undefined
  transaction: TransactionCommon
  config: BalanceTypeConfig
}

function Choice({ account, parentAccount, transaction, config }: ChoiceProps) {
  const properties = useFlowProperties()
  const { resetRecipient, transaction: transactionActions } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  const bridge = useAccountBridge(account, parentAccount)
  const family = getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
  const options = useBalanceTypeOptions(account, parentAccount, config)
  const selectedId = config.getSelectedOptionId(transaction)

  function select(optionId: string) {
    if (!options.some(({ id }) => id === optionId)) return
    if (optionId !== selectedId) {
      // An address may be good for one balance and not for another.
      resetRecipient()
      transactionActions.updateTransaction(latest =>
        bridge.updateTransaction(latest, config.buildSelectionPatch(optionId)),
      )
    }
    navigation.goToStep(family?.SendBalanceTypeSync ? 'BALANCE_TYPE_SYNC' : 'RECIPIENT')
  }

  return (
    <>
      <TrackPage category="Modal send - step balance type" {...properties} />
      <BalanceTypeScreen options={options} selectedId={selectedId} onSelect={select} />
    </>
  )
}

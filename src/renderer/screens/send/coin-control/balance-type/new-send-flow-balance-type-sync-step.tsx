import { useEffect, useEffectEvent } from 'react'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'

/** The screen of `BALANCE_TYPE_SYNC`: the family brings the chosen balance up to date. */
export function NewSendFlowBalanceTypeSyncStep() {
  const { state } = useSendFlowState()
  const { account, parentAccount = null } = state.account
  const { transaction } = state.transaction
  const { close } = useSendFlowActions()
  const { goToNextStep } = useSendFlowNavigation().navigation
  const family = account ? getFamilyOfAccount(account, parentAccount) : undefined
  const Sync = getFamilyUiModule(family)?.SendBalanceTypeSync

  const isNeedless = !Sync
  const goOn = useEffectEvent(goToNextStep)
  useEffect(() => {
    if (isNeedless) goOn()
  }, [isNeedless])

  return (
    Sync &&
    account &&
    transaction && (
      <Sync
        account={account}
        parentAccount={parentAccount}
        transaction={transaction}
        onComplete={goToNextStep}
        onClose={close}
      />
    )
  )
}

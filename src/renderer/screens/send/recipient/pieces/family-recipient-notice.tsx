import { useEffect, useEffectEvent } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { useSendFlowState } from '../../flow/flow-context.tsx'

/** What a family has to say before a recipient is chosen. It may forbid the choice for now. */
export function FamilyRecipientNotice(props: { onBlockedChange(isBlocked: boolean): void }) {
  const { account, parentAccount } = useSendFlowState().state.account
  const { transaction } = useSendFlowState().state.transaction
  const family = account ? getFamilyOfAccount(account, parentAccount) : undefined
  const Notice = getFamilyUiModule(family)?.SendRecipientNotice

  const allow = useEffectEvent(() => props.onBlockedChange(false))
  useEffect(() => () => allow(), [])

  if (!Notice || !account || !transaction) return null
  const mainAccount = getMainAccount(account, parentAccount)
  return (
    <Notice
      account={mainAccount}
      transaction={transaction}
      onBlockedChange={props.onBlockedChange}
    />
  )
}

import { useCallback } from 'react'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { familySendReceiveSupport } from '#core/coin-modules/send-features.ts'
import type { Account } from '#core/model/account.ts'
import { useNewSendFlowFeature } from '#renderer/screens/send/flow/use-new-send-flow-feature.ts'

/** Tells the accounts that this dialog serves. The newer one has the others. */
export function useIsSendable(): (account: Account) => boolean {
  const { isEnabledForFamily } = useNewSendFlowFeature()
  return useCallback(
    account => {
      const family = getFamilyOfAccount(account)
      const isInNewDialog = isEnabledForFamily(family, account.currency.id)
      return familySendReceiveSupport(family).send && !isInNewDialog
    },
    [isEnabledForFamily],
  )
}

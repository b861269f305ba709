import { useEffect } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { getReceiveFlowCategory, type ReceiveStepProps } from '../dialog/receive-steps.ts'
import { ReceiveAddress } from './receive-address.tsx'

export function ReceiveFundsStep(props: ReceiveStepProps) {
  const { account, parentAccount, token, eventType, currencyName } = props
  const dispatch = useAppDispatch()
  const tokenId = token?.id
  useEffect(() => {
    // What comes in a hidden token would look lost.
    if (tokenId) dispatch(showToken(tokenId))
  }, [dispatch, tokenId])
  if (!account) return null
  const family = getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
  const FamilyStep = family?.StepReceiveFunds
  if (FamilyStep)
    return <FamilyStep {...props} account={account} parentAccount={parentAccount ?? null} />
  return (
    <>
      <TrackPage
        category={getReceiveFlowCategory(eventType)}
        name="Step 3"
        currencyName={currencyName}
      />
      <ReceiveAddress {...props} mainAccount={getMainAccount(account, parentAccount)} />
    </>
  )
}

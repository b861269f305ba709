import { Suspense } from 'react'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What only accounts of this family have, such as delegations, and how their balance parts. */
export const AccountFamilySection = ({ account }: { account: Account }) => (
  <Suspense>
    <FamilySection account={account} />
  </Suspense>
)

function FamilySection({ account }: { account: Account }) {
  const family = getFamilyUiModule(getCurrencyFamily(account.currency))
  const { AccountBalanceSummaryFooter: BalanceParts, AccountPageSection: Section } = family ?? {}
  const counterValue = useAppSelector(counterValueCurrencySelector)
  const discreetMode = useAppSelector(discreetModeSelector)
  return (
    <>
      {BalanceParts && (
        <BalanceParts account={account} counterValue={counterValue} discreetMode={discreetMode} />
      )}
      {Section && <Section account={account} />}
    </>
  )
}

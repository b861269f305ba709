import { createSelector } from '@reduxjs/toolkit'
import { Suspense } from 'react'
import { shallowEqual } from 'react-redux'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const familiesSelector = createSelector(
  [accountsSelector],
  accounts => {
    const families = new Set(accounts.map(({ currency }) => getCurrencyFamily(currency)))
    return [...families].sort((a, b) => a.localeCompare(b))
  },
  { memoizeOptions: { resultEqualityCheck: shallowEqual } },
)

/** What the families of the user's accounts do while the wallet is open. */
export function FamilyAppEffects() {
  return useAppSelector(familiesSelector).map(family => (
    <ErrorBoundary key={family} name={`the effects of ${family}`} Fallback={Nothing}>
      <Suspense>
        <FamilyEffects family={family} />
      </Suspense>
    </ErrorBoundary>
  ))
}

function FamilyEffects({ family }: { family: string }) {
  const Effects = getFamilyUiModule(family)?.AppEffects
  return Effects && <Effects />
}

const Nothing = () => null

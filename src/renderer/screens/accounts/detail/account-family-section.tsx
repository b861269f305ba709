import { Suspense } from 'react'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'

/** What only accounts of this family have, such as delegations. */
export const AccountFamilySection = ({ account }: { account: Account }) => (
  <Suspense>
    <FamilySection account={account} />
  </Suspense>
)

function FamilySection({ account }: { account: Account }) {
  const Section = getFamilyUiModule(getCurrencyFamily(account.currency))?.AccountPageSection
  return Section && <Section account={account} />
}

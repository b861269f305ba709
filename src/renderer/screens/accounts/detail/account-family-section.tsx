import { Suspense } from 'react'
import type { Account } from '#core/model/account.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'

/** What only accounts of this family have, such as delegations. */
export const AccountFamilySection = ({ account }: { account: Account }) => (
  <Suspense>
    <FamilySection account={account} />
  </Suspense>
)

function FamilySection({ account }: { account: Account }) {
  const Section = getFamilyUiModule(account.currency.family)?.AccountPageSection
  return Section && <Section account={account} />
}

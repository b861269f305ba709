import { getCantonResources } from '#coins/canton/account.ts'
import type { AccountLike } from '#core/model/account.ts'
import { ManyCoinsBanner } from './coins/many-coins-banner.tsx'
import { PendingOffers } from './offers/pending-offers.tsx'
import { OnboardBanner } from './onboarding/onboard-banner.tsx'

export default function AccountSection({ account }: { account: AccountLike }) {
  const resources = getCantonResources(account)
  if (account.type !== 'Account' || !resources) return null
  if (!resources.isOnboarded) return <OnboardBanner account={account} />
  return (
    <>
      <ManyCoinsBanner account={account} />
      <PendingOffers account={account} />
    </>
  )
}

import { getCantonResources } from '#coins/canton/account.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useLatestAccount } from '../use-latest-account.ts'
import { OnboardBanner } from './onboard-banner.tsx'

type Props = { account: AccountLike; parentAccount?: Account | null }

export default function ReceiveNotice({ account, parentAccount }: Props) {
  const main = useLatestAccount(getMainAccount(account, parentAccount))
  return getCantonResources(main)?.isOnboarded ? null : <OnboardBanner account={main} />
}

import { getCantonResources } from '#coins/canton/account.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { ReceiveAddress } from '#renderer/screens/receive/address/receive-address.tsx'
import type { ReceiveStepProps } from '#renderer/screens/receive/dialog/receive-steps.ts'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import { OnboardBanner } from './onboard-banner.tsx'

type Props = ReceiveStepProps & { account: NonNullable<ReceiveStepProps['account']> }

/** An account without a party has no address that anybody could pay. */
export default function ReceiveStep(props: Props) {
  const main = useStoredAccount(getMainAccount(props.account, props.parentAccount))
  if (!getCantonResources(main)?.isOnboarded) return <OnboardBanner account={main} />
  return <ReceiveAddress {...props} mainAccount={main} />
}

import { decodeAccountId } from '#core/accounts/account-id.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

type Props = { account: AccountLike; parentAccount?: Account | null; device?: Device | null }

/** The device knows its keys. Which account each of them owns is the chain's matter. */
export default function UnverifiedAddressNotice({ account, parentAccount, device }: Props) {
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  const name = useAccountName(mainAccount)
  const helpUrl = getPageUrl('recipientAddressCheck')
  return (
    <div className="flex flex-col items-center gap-16" data-testid="receive-device-animation">
      <p role="status" className="text-center body-2 text-muted">
        {t('concordium.receive.compareKey', { name })}{' '}
        {helpUrl && (
          <Link size="sm" isExternal onClick={() => openURL(helpUrl)}>
            {t('common.learnMore')}
          </Link>
        )}
      </p>
      <div className="self-stretch rounded-md bg-surface p-16">
        <WholeAddress address={decodeAccountId(mainAccount.id).xpubOrAddress} />
      </div>
      {device && <DeviceAnimation modelId={device.modelId} action="verify" />}
    </div>
  )
}

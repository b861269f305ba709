import { useState } from 'react'
import { getShieldedAddress } from '#coins/zcash/bridge/account-keys.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { DisconnectedDevice, WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { AddressQrCodeModal } from '#renderer/screens/receive/address/address-qr-code-modal.tsx'
import { CopyTextButton } from '#renderer/screens/receive/address/copy-text-button.tsx'
import type { ReceiveFlow } from '#renderer/screens/receive/dialog/receive-steps.ts'
import { usePrivateAccount } from '../private-balance/use-private-account.ts'

type Props = { account: AccountLike; [more: string]: unknown }

/** Where the account can be paid without anybody seeing it. */
export function ZcashPrivateReceiveBlock({ account, ...step }: Props) {
  const { t } = useTranslation()
  const holder = usePrivateAccount(account)
  const { device, isAddressVerified, isDeviceSkipped = false }: Partial<ReceiveFlow> = step
  if (!holder) return null
  const address = holder.privateInfo?.shieldedAddress
  if (!address)
    return <Alert type="secondary">{t('zcash.shielded.receive.noUfvk.description')}</Alert>
  // The device confirms one address at a time.
  if (!isAddressVerified && !isDeviceSkipped) return null
  return (
    <AddressBlock
      account={holder}
      address={address}
      device={device}
      isDeviceSkipped={isDeviceSkipped}
    />
  )
}

type BlockProps = {
  account: NonNullable<ReturnType<typeof usePrivateAccount>>
  address: string
} & Partial<Pick<ReceiveFlow, 'device' | 'isDeviceSkipped'>>

function AddressBlock({ account, address, device, isDeviceSkipped }: BlockProps) {
  const { t } = useTranslation()
  const name = useAccountName(account)
  const [isQrCodeOpen, setQrCodeOpen] = useState(false)
  const [check, setCheck] = useState<'open' | 'running' | 'confirmed' | Error>('open')

  async function compare() {
    setCheck('running')
    try {
      if (!device) throw new DisconnectedDevice()
      const { deviceId } = device
      const shown = await getShieldedAddress(account, { deviceId, display: true })
      setCheck(shown.address === address ? 'confirmed' : new WrongDeviceForAccount())
    } catch (error) {
      setCheck(toError(error))
    }
  }

  // Nobody should pass on what the device has not confirmed yet, nor see what it has denied.
  const isShared = check === 'confirmed' || isDeviceSkipped
  return (
    <div className="flex flex-col gap-12" data-testid="receive-private-address-block">
      <p className="body-3 text-muted">{t('zcash.shielded.receive.privateFor', { name })}</p>
      {!(check instanceof Error) && (
        <div className="rounded-md bg-surface p-16">
          <WholeAddress address={address} data-testid="private-address" />
        </div>
      )}
      {check === 'confirmed' && (
        <Alert type="success">{t('zcash.shielded.receive.confirmed')}</Alert>
      )}
      {check instanceof Error && <ErrorBanner error={check} mb={0} />}
      <div className="flex flex-wrap items-center justify-center gap-12">
        {isShared ? (
          <>
            <BaseButton size="sm" appearance="gray" onClick={() => setQrCodeOpen(true)}>
              {t('zcash.shielded.receive.qrCode')}
            </BaseButton>
            <CopyTextButton text={address} />
          </>
        ) : (
          <BaseButton
            size="sm"
            appearance="gray"
            loading={check === 'running'}
            data-testid="verify-private-address"
            onClick={() => void compare()}
          >
            {t('zcash.shielded.receive.compare')}
          </BaseButton>
        )}
      </div>
      {isQrCodeOpen && (
        <AddressQrCodeModal address={address} name={name} onClose={() => setQrCodeOpen(false)} />
      )}
    </div>
  )
}

import { startTransition, useState } from 'react'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { QRCode } from '#design/wallet/indicators/qr-code.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { isAddressDoubtful } from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { FamilyAddressNotice } from '../account/family-receive-warning.tsx'
import type { ReceiveStepProps } from '../dialog/receive-steps.ts'
import { AddressQrCodeModal } from './address-qr-code-modal.tsx'
import { CopyTextButton } from './copy-text-button.tsx'
import { ReceiveAddressBlock } from './receive-address-block.tsx'
import { useAddressVerification } from './use-address-verification.ts'
import { VerifyOnDeviceMessage } from './verify-on-device-message.tsx'

/** The address before, without and after the device has confirmed it. */
export function ReceiveAddress({
  mainAccount,
  ...props
}: ReceiveStepProps & { mainAccount: Account }) {
  const { token, verifyAddressError, isAddressVerified, isDeviceSkipped } = props
  const { onChangeAddressVerified, transitionTo } = props
  const { t } = useTranslation()
  const name = useAccountName(mainAccount)
  const address = useAddressVerification({ ...props, account: mainAccount })
  const isDoubtful = useAppSelector(state => isAddressDoubtful(state, mainAccount))
  const [isQrCodeOpen, setQrCodeOpen] = useState(false)

  /** At once: in between, this step would ask the device, and the next one for a second time. */
  const verifyAgain = () =>
    startTransition(() => {
      onChangeAddressVerified(null)
      transitionTo('device')
    })

  if (verifyAddressError) return <ErrorDisplay error={verifyAddressError} onRetry={verifyAgain} />
  const isShared = isAddressVerified || isDeviceSkipped
  const isKeyOnly = findPieces(mainAccount, null)?.isAddressFromNetwork
  return (
    <Box flow={4}>
      {isDeviceSkipped && (
        <Alert type="warning">
          {t(`currentAddress.${isDoubtful ? 'messageIfDoubtful' : 'messageIfSkipped'}`)}
        </Alert>
      )}
      {isAddressVerified && (
        <Alert type="success" role="alert">
          {t(`currentAddress.${isKeyOnly ? 'messageIfKeyVerified' : 'messageIfVerified'}`)}
        </Alert>
      )}
      {isAddressVerified && (
        <Box alignItems="center">
          <QRCode data={address} size={136} />
        </Box>
      )}
      <ReceiveAddressBlock
        account={mainAccount}
        name={name}
        address={address}
        // Nobody should pass on what the device has not confirmed yet.
        showQRCodeModal={isDeviceSkipped ? () => setQrCodeOpen(true) : undefined}
      >
        {isShared && (
          <Box alignItems="center">
            <CopyTextButton text={address} />
          </Box>
        )}
      </ReceiveAddressBlock>
      {isShared && token && (
        <Alert type="secondary">
          {t('currentAddress.tokenNetwork', {
            token: token.name,
            network: mainAccount.currency.name,
          })}
        </Alert>
      )}
      <FamilyAddressNotice {...props} />
      {!isShared && <DeviceRequest {...props} name={name} />}
      {isQrCodeOpen && (
        <AddressQrCodeModal address={address} name={name} onClose={() => setQrCodeOpen(false)} />
      )}
    </Box>
  )
}

function DeviceRequest(props: ReceiveStepProps & { name: string }) {
  const { account, parentAccount = null, device, name } = props
  const Animation = account && findPieces(account, parentAccount)?.StepReceiveFundsDeviceAnimation
  const message = device && <VerifyOnDeviceMessage name={name} device={device} />
  return (
    <>
      <DeviceBlocker />
      {Animation ? (
        <Animation
          account={account}
          parentAccount={parentAccount}
          device={device}
          fallback={message}
        />
      ) : (
        message
      )}
    </>
  )
}

const findPieces = (account: AccountLike, parentAccount: Account | null) =>
  getFamilyUiModule(getFamilyOfAccount(account, parentAccount))

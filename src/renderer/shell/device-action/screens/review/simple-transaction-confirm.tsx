import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { DevicePrompt } from '../prompts/device-prompt.tsx'
import type { SigningProps } from './signing-props.ts'
import { TransactionConfirmTermsFooter } from './transaction-confirm-terms-footer.tsx'

type Props = SigningProps & { transaction: string }

/** For a transaction that someone else has built: the wallet knows only its bytes. */
export function SimpleTransactionConfirm({ device, ...transaction }: Props) {
  return device ? <Review {...transaction} device={device} /> : null
}

function Review(props: Props & { device: Device }) {
  const { device, account, transaction, manifestId, manifestName } = props
  const { t } = useTranslation()
  const accountName = useAccountName(account)
  return (
    <DevicePrompt
      modelId={device.modelId}
      action="verify"
      title={t('sign.description')}
      description={t('TransactionConfirm.doubleCheck', {
        recipientWording: t('TransactionConfirm.recipientWording.send'),
      })}
    >
      <DeviceBlocker />
      <p className="flex items-center gap-8 body-2-semi-bold">
        <CryptoCurrencyIcon currency={getAccountCurrency(account)} size={20} />
        {accountName}
      </p>
      <textarea
        readOnly
        rows={4}
        aria-label={t('TransactionConfirm.data')}
        value={transaction}
        className="w-480 max-w-full resize-none rounded-md bg-surface p-12 body-4 text-muted"
      />
      <TransactionConfirmTermsFooter manifestId={manifestId} manifestName={manifestName} />
    </DevicePrompt>
  )
}

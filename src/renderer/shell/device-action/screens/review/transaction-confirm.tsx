import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useDeviceTransactionConfig } from '#core/transactions/use-device-transaction-config.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { ConfirmTransactionTitle } from '#design/older/steps/confirm-transaction.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { DeviceAnimation } from '../prompts/device-animation.tsx'
import { DoubleCheck } from './recipient-warning.tsx'
import type { TransactionSigningProps } from './signing-props.ts'
import { TransactionConfirmTermsFooter } from './transaction-confirm-terms-footer.tsx'
import { findRecipientKind, findTransactionType, TransactionFields } from './transaction-fields.tsx'

/** What the device shows while it asks for a signature, for the user to compare. */
export function TransactionConfirm({ device, ...transaction }: TransactionSigningProps) {
  return device ? <Review {...transaction} device={device} /> : null
}

function Review(props: TransactionSigningProps & { device: Device }) {
  const { device, account, parentAccount, transaction, status, manifestId, manifestName } = props
  const { t } = useTranslation()
  const family = getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
  const pieces = family?.transactionConfirmFields ?? {}
  const { fieldComponents, warning: Warning, footer: Footer } = pieces
  const review = { account, parentAccount, transaction, status }
  const { fields } = useDeviceTransactionConfig(review)
  const recipientWording = t(
    `TransactionConfirm.recipientWording.${findRecipientKind(fields, transaction.recipient)}`,
  )
  return (
    <div className="flex w-full flex-col items-center gap-24 text-center">
      <DeviceBlocker />
      <DeviceAnimation modelId={device.modelId} action="verify" />
      <div className="flex w-full flex-col items-center">
        <ConfirmTransactionTitle typeTransaction={findTransactionType(fields)} />
        {Warning ? (
          <Warning {...review} recipientWording={recipientWording} />
        ) : (
          <DoubleCheck recipientWording={recipientWording} />
        )}
      </div>
      <div className="w-480 max-w-full">
        <TransactionFields {...review} fields={fields} fieldComponents={fieldComponents} />
      </div>
      {Footer && <Footer transaction={transaction} device={device} />}
      <TransactionConfirmTermsFooter manifestId={manifestId} manifestName={manifestName} />
    </div>
  )
}

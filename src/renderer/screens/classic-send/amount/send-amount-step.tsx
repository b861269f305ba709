import { getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { SpendableBanner } from '#design/older/banners/spendable-banner.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { AmountField } from '#renderer/screens/flow-frame/amount/amount-field.tsx'
import type { SendStepProps } from '../dialog/send-steps.ts'
import { getFamilyPieces, SendAmountFields } from '../family/send-family-fields.tsx'

export function SendAmountStep(props: SendStepProps) {
  const { account, parentAccount, transaction, status, bridgePending, onChangeTransaction } = props
  if (!account || !transaction) return null
  const { currency } = getMainAccount(account, parentAccount)
  const hasFamilyFields = !!getFamilyPieces({ account, parentAccount })?.sendAmountFields
  const problem = bridgePending ? undefined : findUnshownError(status, hasFamilyFields)
  return (
    <Box flow={4}>
      <TrackPage category="Send Flow" name="Step Amount" currencyName={props.currencyName} />
      <ServiceStatusWarnings currencies={[currency]} />
      {problem && <ErrorBanner error={problem} mb={0} />}
      <SpendableBanner account={account} parentAccount={parentAccount} transaction={transaction} />
      <AmountField
        autoFocus
        withUseMaxLabel
        account={account}
        parentAccount={parentAccount}
        transaction={transaction}
        status={status}
        bridgePending={bridgePending}
        onChangeTransaction={onChangeTransaction}
        initValue={props.maybeAmount}
        resetInitValue={props.onResetMaybeAmount}
      />
      <SendAmountFields
        key={account.id}
        {...props}
        account={account}
        parentAccount={parentAccount ?? null}
        transaction={transaction}
        onChange={onChangeTransaction}
      />
    </Box>
  )
}

/** One that blocks the way and that no field on this step explains. */
function findUnshownError(
  { errors }: Pick<TransactionStatus, 'errors'>,
  hasFamilyFields: boolean,
): Error | undefined {
  const isShown = (field: string) =>
    field === 'amount' || field === 'dustLimit' || (hasFamilyFields && /fee|gas/i.test(field))
  return Object.entries(errors).find(([field]) => !isShown(field))?.[1]
}

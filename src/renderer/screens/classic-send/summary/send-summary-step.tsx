import type { ReactNode } from 'react'
import {
  getAccountCurrency,
  getAccountUnit,
  getMainAccount,
  getPayingCurrency,
} from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { readFamilyMemo } from '#core/coin-modules/family-memo.ts'
import type { Currency, Unit } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { Label } from '#design/norva/icons/icon-set.tsx'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { DerivationModeTag } from '#design/wallet/currency/derivation-mode-tag.tsx'
import { useFeeProblem } from '#renderer/screens/flow-frame/fees/use-fee-problem.ts'
import { useAppAdvice } from '#renderer/screens/flow-frame/use-app-advice.ts'
import type { SendStepProps } from '../dialog/send-steps.ts'
import { getFamilyPieces } from '../family/send-family-fields.tsx'
import { PurposeRows } from './purpose-rows.tsx'
import { SummaryRow } from './summary-row.tsx'

export function SendSummaryStep(props: SendStepProps) {
  const { account, transaction } = props
  if (!account || !transaction) return null
  return <Summary {...props} account={account} transaction={transaction} />
}

type SummaryProps = SendStepProps & { account: AccountLike; transaction: TransactionCommon }

/** All that the user is about to agree to, in the words and amounts of the device. */
function Summary(props: SummaryProps) {
  const { t, account, parentAccount = null, transaction, status } = props
  const { StepSummaryRecipientValue, StepSummaryAdditionalRows, StepSummaryNetworkFeesRow } =
    getFamilyPieces(props) ?? {}
  const payment = { account, parentAccount, transaction }
  const { mode = 'send' } = transaction as TransactionCommon & { mode?: string }
  const hasPurpose = mode !== 'send' && !StepSummaryRecipientValue
  const mainAccount = getMainAccount(account, parentAccount)
  const currency = getAccountCurrency(account)
  const feesCurrency = getPayingCurrency(mainAccount, status)
  const feesUnit = feesCurrency.units[0]
  const memo = readFamilyMemo(transaction)
  const { feeTooHigh: _shownAtFee, ...warnings } = status.warnings
  const feeTooHigh = useFeeProblem({ account, parentAccount, status })
  const [warning] = Object.values(warnings)
  const [error] = Object.values(status.errors)
  const advice = useAppAdvice(error, status)
  return (
    <Box flow={4}>
      {error && <ErrorBanner error={error} advice={advice} mb={0} />}
      {!error && warning && <ErrorBanner error={warning} warning mb={0} />}
      <Box>
        <SummaryRow label={t('send.steps.details.from')}>
          <Sender account={account} />
        </SummaryRow>
        {!hasPurpose && (StepSummaryRecipientValue || transaction.recipient) && (
          <SummaryRow label={t('send.steps.details.to')}>
            {StepSummaryRecipientValue ? (
              <StepSummaryRecipientValue {...payment} />
            ) : (
              <Recipient {...transaction} />
            )}
          </SummaryRow>
        )}
        {memo && (
          <SummaryRow label={t('send.steps.details.memoTag')}>
            <Box horizontal alignItems="center" gap={8} data-testid="summary-memo-tag">
              <Label size={16} />
              {memo}
            </Box>
          </SummaryRow>
        )}
        {StepSummaryAdditionalRows && <StepSummaryAdditionalRows {...payment} />}
        {hasPurpose && <PurposeRows {...payment} status={status} memo={memo} />}
        <SummaryRow label={t('send.steps.details.amount')}>
          <Amount amount={status.amount} unit={getAccountUnit(account)} currency={currency} />
        </SummaryRow>
        {StepSummaryNetworkFeesRow ? (
          <StepSummaryNetworkFeesRow
            {...(feeTooHigh && { feeTooHigh })}
            feesUnit={feesUnit}
            estimatedFees={status.estimatedFees}
            feesCurrency={feesCurrency}
          />
        ) : (
          <SummaryRow label={t('send.steps.details.fees')}>
            <Amount amount={status.estimatedFees} unit={feesUnit} currency={feesCurrency} />
            {feeTooHigh && (
              <Text fontSize={2} color="orange">
                <LocalizedErrorText error={feeTooHigh} />
              </Text>
            )}
          </SummaryRow>
        )}
        {currency.id === feesCurrency.id && (
          <SummaryRow label={t('send.steps.details.total')}>
            <Amount amount={status.totalSpent} unit={feesUnit} currency={feesCurrency} />
          </SummaryRow>
        )}
      </Box>
    </Box>
  )
}

export function Sender({ account }: { account: AccountLike }) {
  const name = useAccountName(account)
  return (
    <Box horizontal alignItems="center" gap={8}>
      <CryptoCurrencyIcon currency={getAccountCurrency(account)} size={20} />
      {name}
      <DerivationModeTag account={account} margin={0} />
    </Box>
  )
}

export function Recipient({ recipient, recipientDomain }: TransactionCommon): ReactNode {
  return (
    <>
      {recipientDomain && <span>{recipientDomain.domain}</span>}
      <WholeAddress address={recipient} data-testid="recipient-address" />
    </>
  )
}

type AmountProps = { amount: BigNumber; unit: Unit; currency: Currency }

/** Shown in discreet mode too: nobody can agree to what they do not see. */
export const Amount = ({ amount, unit, currency }: AmountProps) => (
  <>
    <FormattedAmount val={amount} unit={unit} showCode disableRounding alwaysShowValue />
    <CounterValue
      currency={currency}
      value={amount}
      alwaysShowValue
      fontSize={3}
      color="neutral.c70"
    />
  </>
)

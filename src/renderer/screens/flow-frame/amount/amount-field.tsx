import { type ReactNode, useEffect, useEffectEvent, useId } from 'react'
import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { CurrencyAmountInput } from '#design/older/form/currency-amount-input.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useCountervalueTyping } from './use-countervalue-typing.ts'

export type AmountFieldProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  bridgePending?: boolean | undefined
  onChangeTransaction(transaction: TransactionCommon): void
  label?: ReactNode
  autoFocus?: boolean | undefined
  /** Offers to send all there is, where the family can. */
  withUseMaxLabel?: boolean | undefined
  /** In place of "Send everything". */
  maxLabel?: ReactNode
  /** An amount from elsewhere. It is taken over once; then `resetInitValue` is called. */
  initValue?: BigNumber | undefined
  resetInitValue?: (() => void) | undefined
}

/** Takes the amount in the account's unit or in the user's own currency. */
export function AmountField(props: AmountFieldProps) {
  const { account, parentAccount, transaction, status, bridgePending, onChangeTransaction } = props
  const { label, autoFocus, withUseMaxLabel, initValue, resetInitValue } = props
  const { t } = useTranslation()
  const id = useId()
  const bridge = useAccountBridge(account, parentAccount)
  const unit = useAccountUnit(account)
  const { useAllAmount = false } = transaction

  const change = (patch: Pick<Partial<TransactionCommon>, 'amount' | 'useAllAmount'>) =>
    onChangeTransaction(bridge.updateTransaction(transaction, patch))
  const takeOver = useEffectEvent((amount: BigNumber) => {
    change({ amount, useAllAmount: false })
    resetInitValue?.()
  })
  useEffect(() => {
    if (initValue) takeOver(initValue)
  }, [initValue])

  const amount = useAllAmount ? status.amount : transaction.amount
  const countervalue = useCountervalueTyping(getAccountCurrency(account), amount, typed =>
    change({ amount: typed }),
  )
  const { currency } = getMainAccount(account, parentAccount)
  const shared = { disabled: useAllAmount, loading: useAllAmount && bridgePending }
  const error = findShownError(status)
  const warning = status.warnings.amount
  const advice = useErrorText(error ?? warning, 'description')
  return (
    <Box flow={1}>
      <Box horizontal alignItems="center" justifyContent="space-between">
        <Label htmlFor={id}>{label ?? t('send.steps.amount.amount')}</Label>
        {withUseMaxLabel && sendFeatures.canSendMax(currency) && (
          <Label>
            {props.maxLabel ?? t('send.steps.amount.useMax')}
            <Switch
              size="sm"
              className="ms-8"
              data-testid="send-use-max"
              selected={useAllAmount}
              onChange={useAllAmount => change({ useAllAmount, amount: new BigNumber(0) })}
            />
          </Label>
        )}
      </Box>
      <Box horizontal flow={2}>
        <CurrencyAmountInput
          {...shared}
          id={id}
          autoFocus={autoFocus}
          data-testid="send-amount-input"
          unit={unit}
          value={amount}
          onChange={amount => change({ amount })}
          error={error}
          warning={warning}
        />
        {countervalue && (
          <CurrencyAmountInput
            {...shared}
            aria-label={t('send.steps.amount.inCountervalue', { currency: countervalue.unit.code })}
            data-testid="send-countervalue-input"
            {...countervalue}
          />
        )}
      </Box>
      {advice && <p className="body-3 text-muted">{advice}</p>}
    </Box>
  )
}

/** An empty field is no mistake yet. */
function findShownError({ errors }: TransactionStatus): Error | undefined {
  const error = errors.amount ?? errors.dustLimit
  return isErrorNamed(error, 'AmountRequired') ? undefined : error
}

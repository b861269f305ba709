import { type ReactNode, useEffect, useId } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { AlreadyDone, ValAddressRequired } from '#core/errors/coin-errors.ts'
import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { NotEnoughBalanceForUnstakingAlert } from '#design/older/banners/not-enough-balance-for-unstaking-alert.tsx'
import { CurrencyAmountInput } from '#design/older/form/currency-amount-input.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { StakingStepProps } from '../dialog/staking-flow.ts'
import { type PositionChoice, PositionSelect } from './position-select.tsx'
import { takeShare } from './take-share.ts'

const MoreThanStakedError = defineError<{ most: string }>('MoreThanStakedError')

export type PositionAmountFieldsProps<T extends TransactionCommon> = StakingStepProps<T> & {
  positions: readonly PositionChoice[]
  /** An id. */
  chosen: string | undefined
  /** What the transaction takes over from them. */
  toFields(position: PositionChoice, amount: BigNumber): Partial<T>
  label?: ReactNode
  amountLabel?: ReactNode
  /** Something else has to be chosen, too. There is no fee until then, which is no mistake. */
  isIncomplete?: boolean | undefined
  /** Names the dialog in events, when the balance cannot pay the fee. */
  page?: string | undefined
  /** The test ids of the fields begin with it. */
  testId?: string | undefined
}

/** Some families have a name of their own for it. */
const lacksFee = /^NotEnough(Gas|Balance|\w+ForFees)$/

const SHARES = [25, 50, 75, 100]

/** From which position to take, and how much of it. Another position is taken whole at first. */
export function PositionAmountFields<T extends TransactionCommon>(
  props: PositionAmountFieldsProps<T>,
) {
  const { account, transaction, status, text, positions, chosen, toFields, holdBack, testId } =
    props
  const { isIncomplete = false } = props
  const { amount } = transaction
  const id = useId()
  const unit = useAccountUnit(account)
  const locale = useAppSelector(localeSelector)
  const position = positions.find(position => position.id === chosen)
  const isTooMuch = position !== undefined && amount.gt(position.amount)
  const { amount: amountError, redelegation } = status.errors
  const isHeld = !!redelegation || isErrorNamed(amountError, 'PreviousTransactionPending')
  // It was taken back while the dialog was open.
  const isGone = !!chosen && !position && !isHeld
  const isTakeable = position !== undefined && amount.gt(0) && !isTooMuch && !isIncomplete

  useEffect(() => {
    holdBack(isIncomplete ? new ValAddressRequired() : !isTakeable)
    return () => holdBack(false)
  }, [holdBack, isTakeable, isIncomplete])

  const change = (position: PositionChoice, amount: BigNumber) =>
    props.patch(toFields(position, amount))
  const error = isTooMuch
    ? new MoreThanStakedError('', {
        most: formatCurrencyUnit(unit, position.amount, {
          showCode: true,
          disableRounding: true,
          locale,
        }),
      })
    : isGone
      ? new AlreadyDone()
      : findShownError(props)
  return (
    <Box gap={16}>
      <PositionSelect
        account={account}
        label={props.label ?? text('steps.amount.fields.validator')}
        positions={positions}
        chosen={chosen}
        onChoose={position => change(position, position.amount)}
        testId={testId && `${testId}-validator-field`}
      />
      <Box gap={4}>
        <Label htmlFor={id}>{props.amountLabel ?? text('steps.amount.fields.amount')}</Label>
        <CurrencyAmountInput
          id={id}
          data-testid={testId && `${testId}-amount-input`}
          unit={unit}
          value={amount}
          disabled={!position}
          onChange={amount => position && change(position, amount)}
          error={error}
          warning={Object.values(status.warnings)[0]}
          renderLeft={unit.code}
          renderRight={
            position && (
              <div className="flex gap-4">
                {SHARES.map(percent => {
                  const share = takeShare(position.amount, percent)
                  return (
                    <BaseButton
                      key={percent}
                      size="xs"
                      appearance={share.eq(amount) ? 'base' : 'transparent'}
                      aria-pressed={share.eq(amount)}
                      data-testid={testId && `${testId}-amount-pct-${percent}`}
                      onClick={() => change(position, share)}
                    >
                      {`${percent}%`}
                    </BaseButton>
                  )
                })}
              </div>
            )
          }
        />
      </Box>
      {!isTooMuch && !isGone && lacksFee.test(amountError?.name ?? '') && (
        <NotEnoughBalanceForUnstakingAlert
          account={account}
          onClose={props.closeModal}
          page={props.page}
        />
      )}
    </Box>
  )
}

/** An empty field is no mistake yet. */
function findShownError<T extends TransactionCommon>(props: PositionAmountFieldsProps<T>) {
  const { amount, redelegation, unbonding } = props.status.errors
  const error = amount ?? redelegation ?? unbonding
  const early = props.isIncomplete ? ['AmountRequired', 'FeeNotLoaded'] : ['AmountRequired']
  return isErrorNamed(error, ...early) ? undefined : error
}

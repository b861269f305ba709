import { BigNumber } from '#core/amounts/big-number.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { computePercentageAmount } from '#renderer/screens/perps/percentage-amount.ts'

type Props = {
  /** All in whole units. */
  value: BigNumber
  maxValue: BigNumber
  /** What "MAX" leaves, for fees. */
  maxBuffer?: BigNumber | number
  decimalPlaces: number
  onChange(value: BigNumber): void
  onMax(value: BigNumber): void
}

export function PerpsRatioButtons(props: Props) {
  const { value, maxValue, maxBuffer = 0, decimalPlaces, onChange, onMax } = props
  const choices = [0.25, 0.5, 0.75, 1].map(ratio => ({
    label: ratio === 1 ? 'MAX' : `${ratio * 100}%`,
    amount: new BigNumber(computePercentageAmount(maxValue, ratio, decimalPlaces, maxBuffer)),
    choose: ratio === 1 ? onMax : onChange,
  }))
  return (
    <div className="flex justify-center gap-8">
      {choices.map(({ label, amount, choose }) => (
        <ActionButton
          key={label}
          size="sm"
          appearance="gray"
          disabled={maxValue.isZero() || value.eq(amount)}
          onClick={() => choose(amount)}
        >
          {label}
        </ActionButton>
      ))}
    </div>
  )
}

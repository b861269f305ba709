import { BigNumber } from '#core/amounts/big-number.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'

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

const ratios = [0.25, 0.5, 0.75]

export function PerpsRatioButtons(props: Props) {
  const { value, maxValue, maxBuffer = 0, decimalPlaces, onChange, onMax } = props
  const round = (amount: BigNumber) =>
    BigNumber.max(amount, 0).decimalPlaces(decimalPlaces, BigNumber.ROUND_DOWN)
  const choices = [
    ...ratios.map(ratio => ({
      label: `${ratio * 100}%`,
      amount: round(maxValue.times(ratio)),
      choose: onChange,
    })),
    { label: 'MAX', amount: round(maxValue.minus(maxBuffer)), choose: onMax },
  ]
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

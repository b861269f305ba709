import { getDecimalSeparator } from '#core/display/number-text.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { formatAmountInput } from '#design/norva/foundations/format-amount-input.ts'
import { useTypedSigns } from '#design/norva/foundations/use-typed-signs.ts'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { usePastedFigure } from '#design/older/form/use-pasted-figure.ts'
import { LONGEST_INTEGER } from '../../amount/input/amount-input-section.tsx'
import type { AmountMessage } from '../../amount/message/amount-message.ts'

export type CoinAmountInputProps = {
  amountInputLabel: string
  /** As it was typed. */
  amountValue: string
  amountError: AmountMessage | undefined
  currencyText: string
  maxDecimalLength: number
  onAmountChange(text: string): void
}

/** The amount in little room: the coins need it. */
export function CoinAmountInput(props: CoinAmountInputProps) {
  const { amountError, maxDecimalLength, currencyText } = props
  const { refusal, handlers } = usePastedFigure({
    code: currencyText,
    magnitude: maxDecimalLength,
    longest: LONGEST_INTEGER,
  })
  const decimalSign = getDecimalSeparator(useDisplayLocale())
  const shown = props.amountValue.replace('.', decimalSign)
  const readSigns = useTypedSigns({ decimalSign, decimals: maxDecimalLength, shown })
  const error = refusal ?? amountError?.error
  const title = useErrorText(error, 'title', amountError?.text)
  const advice = useErrorText(error, 'description')
  const helperText = [title || amountError?.text, advice].filter(Boolean).join('. ')
  return (
    <TextInput
      label={props.amountInputLabel}
      data-testid="send-coin-control-amount"
      inputMode="decimal"
      autoComplete="off"
      placeholder="0"
      suffix={<span className="text-muted">{currencyText}</span>}
      value={shown}
      onChange={({ target: { value, selectionStart } }) =>
        readSigns({ text: value, caret: selectionStart ?? value.length }, ({ text }) => {
          // An amount as it should be comes back as it is, and the caret stays.
          const next = formatAmountInput(text, {
            thousandsSeparator: false,
            maxIntegerLength: LONGEST_INTEGER,
            maxDecimalLength,
          })
          props.onAmountChange(next)
          return next.replace('.', decimalSign)
        })
      }
      {...handlers}
      {...(helperText && { helperText })}
      {...((refusal || amountError?.type === 'error') && { status: 'error' })}
    />
  )
}

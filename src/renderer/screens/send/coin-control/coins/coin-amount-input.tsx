import { useErrorText } from '#design/components/form/localized-error-text.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { formatAmountInput } from '#design/norva/foundations/format-amount-input.ts'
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
  const { amountError, maxDecimalLength } = props
  const title = useErrorText(amountError?.error, 'title', amountError?.text)
  const advice = useErrorText(amountError?.error, 'description')
  const helperText = [title || amountError?.text, advice].filter(Boolean).join('. ')
  return (
    <TextInput
      label={props.amountInputLabel}
      data-testid="send-coin-control-amount"
      inputMode="decimal"
      autoComplete="off"
      placeholder="0"
      suffix={<span className="text-muted">{props.currencyText}</span>}
      value={props.amountValue}
      onChange={({ target }) =>
        props.onAmountChange(
          // An amount as it should be comes back as it is, and the caret stays.
          formatAmountInput(target.value, {
            thousandsSeparator: false,
            maxIntegerLength: 15,
            maxDecimalLength,
          }),
        )
      }
      {...(helperText && { helperText })}
      {...(amountError?.type === 'error' && { status: 'error' })}
    />
  )
}

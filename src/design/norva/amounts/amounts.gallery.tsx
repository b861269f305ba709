import { useState } from 'react'
import type { AmountFragment } from '#core/display/amount-text.ts'
import { ActionButton } from '../controls/action-button.tsx'
import { AmountDisplay } from './amount-display.tsx'
import { AmountField } from './amount-field.tsx'

const dollars = new Intl.NumberFormat('en', { style: 'currency', currency: 'USD' })

function inParts(value: number): AmountFragment {
  const [integerPart = '', decimalPart = ''] = value.toFixed(2).split('.')
  const currency = { currencyText: 'EUR', currencyPosition: 'end' } as const
  return { integerPart, decimalSeparator: '.', decimalPart, ...currency }
}

export function Displays() {
  const [value, setValue] = useState(1234.56)
  return (
    <div className="flex flex-wrap items-center gap-32">
      <AmountDisplay data-testid="balance" value={value} formatter={dollars.format} />
      <AmountDisplay value={value} formatter={inParts} size="sm" />
      <AmountDisplay value={value} formatter={dollars.format} hidden />
      <AmountDisplay value={value} formatter={dollars.format} size="sm" loading />
      <AmountDisplay value={0} formatter={dollars.format} loading />
      <ActionButton size="sm" appearance="gray" onClick={() => setValue(value + 10.11)}>
        More
      </ActionButton>
    </div>
  )
}

/** As wide as in a dialog. */
export function Fields() {
  return (
    <div className="flex flex-col items-center gap-16 bg-canvas-sheet" style={{ width: 352 }}>
      <Field name="Empty" start="" />
      <Field name="Dollars" start="1234.5" currencyText="$" currencyPosition="start" />
      <Field name="Yen" start="" maxDecimalLength={0} currencyText="¥" />
      <Field name="Cents" start="" maxDecimalLength={2} />
      <Field name="German" start="" maxDecimalLength={8} decimalSign="," />
      <Field name="Long" start="12345678901.123456789" />
      <Field name="Wide" start="453.99999" currencyText="XLM" />
      <Field name="Too much" start="99" aria-invalid />
      <Field name="Disabled" start="12" disabled />
    </div>
  )
}

type Props = Partial<React.ComponentProps<typeof AmountField>> & { name: string; start: string }

function Field({ name, start, ...attributes }: Props) {
  const [value, setValue] = useState(start)
  return (
    <AmountField
      aria-label={name}
      value={value}
      onValueChange={setValue}
      currencyText="BTC"
      {...attributes}
    />
  )
}

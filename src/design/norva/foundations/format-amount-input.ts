import { groupDigits } from './grouped-digits.ts'

export type AmountFormatOptions = {
  allowDecimals?: boolean
  thousandsSeparator?: boolean
  maxIntegerLength?: number
  maxDecimalLength?: number
  decimalSeparator?: string
}

/** Turns whatever was typed or pasted into an amount field into a plain amount: "1 234.5". */
export function formatAmountInput(
  text: string,
  {
    allowDecimals = true,
    thousandsSeparator = true,
    maxIntegerLength = 9,
    maxDecimalLength = 9,
    decimalSeparator = '.',
  }: AmountFormatOptions = {},
): string {
  const typed = dropGrouping(text.replace(/[^\d.,]/g, ''))
    .replace(/[.,]/g, allowDecimals ? '.' : '')
    .replace(/^0+(?=\d)/, '')
  const [integer = '', ...rest] = typed.split('.')
  const hasPoint = rest.length > 0
  const decimals = rest.join('').slice(0, maxDecimalLength)

  const limited = integer.slice(0, maxIntegerLength) || (hasPoint ? '0' : '')
  const grouped = thousandsSeparator ? groupDigits(limited) : limited
  const showsPoint = decimals !== '' || (hasPoint && typed.endsWith('.'))
  return grouped + (showsPoint ? decimalSeparator : '') + decimals
}

/** A pasted "1,234.56" or "1.234,56" says by itself which of its separators only groups. */
function dropGrouping(amount: string): string {
  const grouping = /^\d{1,3}([.,])\d{3}(?:\1\d{3})*(?!\1)[.,]\d+$/.exec(amount)?.[1]
  return grouping ? amount.replaceAll(grouping, '') : amount
}

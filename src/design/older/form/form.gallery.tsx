import { useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { AmountRequired, NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { UiButton } from '../kit/elements/ui-button.tsx'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { CurrencyAmountInput } from './currency-amount-input.tsx'
import { FormInput } from './form-input.tsx'
import { FormattedAmount } from './formatted-amount.tsx'
import { InputErrorText } from './input-error-text.tsx'
import { LocalizedErrorText } from './localized-error-text.tsx'
import { MemoTagField } from './memo-tag-field.tsx'

const ether = getCryptoCurrencyById('ethereum').units[0]
const bitcoin = getCryptoCurrencyById('bitcoin').units[0]
const dollar = findFiatCurrency('USD')?.units[0] as Unit

const tooMuch = new NotEnoughBalance()

export function TextFields() {
  const [text, setText] = useState('')
  return (
    <Box flow={4} width={360}>
      <FormInput aria-label="Memo" placeholder="Memo" value={text} onChange={setText} />
      <FormInput aria-label="Recipient" value="not an address" error={tooMuch} />
      <FormInput aria-label="Memo" value="a warning" warning={new AmountRequired()} />
      <FormInput aria-label="Memo" value="only coloured" error />
      <FormInput aria-label="Memo" value="disabled" disabled />
      <FormInput aria-label="Memo" renderLeft="@" renderRight="12 / 28" value="with slots" />
    </Box>
  )
}

export function AmountFields() {
  const [amount, setAmount] = useState(new BigNumber('1234567890000000000000'))
  return (
    <Box flow={4} width={360}>
      <CurrencyAmountInput
        aria-label="Amount"
        data-testid="amount"
        unit={ether}
        value={amount}
        onChange={setAmount}
      />
      <output data-testid="smallest">{amount.toFixed()}</output>
      <CurrencyAmountInput aria-label="Amount" unit={bitcoin} />
      <CurrencyAmountInput aria-label="Amount" unit={dollar} value={new BigNumber(123456)} />
      <CurrencyAmountInput aria-label="Fees" unit={bitcoin} allowZero renderRight="sat/vB" />
      <CurrencyAmountInput aria-label="Fees" unit={bitcoin} loading />
      <CurrencyAmountInput aria-label="Amount" unit={ether} value={amount} error={tooMuch} />
    </Box>
  )
}

/** Its owner answers late, and with another amount when the button is pressed. */
export function SlowOwner() {
  const [amount, setAmount] = useState(new BigNumber(0))
  return (
    <Box flow={4} width={360}>
      <CurrencyAmountInput
        aria-label="Amount"
        data-testid="amount"
        autoFocus
        unit={bitcoin}
        value={amount}
        onChange={typed => setTimeout(() => setAmount(typed), 300)}
        renderRight={
          <UiButton
            variant="shade"
            height={32}
            onClick={() => setAmount(new BigNumber(25_000_000))}
          >
            25%
          </UiButton>
        }
      />
      <output data-testid="smallest">{amount.toFixed()}</output>
    </Box>
  )
}

export const Amounts = () => (
  <Box flow={2} alignItems="flex-end" width={360}>
    <FormattedAmount val={new BigNumber('123456789000000000000000000')} unit={ether} showCode />
    <FormattedAmount val={new BigNumber(1)} unit={ether} showCode disableRounding />
    <FormattedAmount val={-12345} unit={dollar} showCode />
    <FormattedAmount val={12345} unit={dollar} showCode alwaysShowSign color="success.c50" />
    <FormattedAmount val={0} unit={bitcoin} showCode prefix="≈ " />
  </Box>
)

export const ErrorTexts = () => (
  <Box flow={2}>
    <Text>
      <LocalizedErrorText error={tooMuch} />
    </Text>
    <Text>
      <LocalizedErrorText error={tooMuch} field="description" />
    </Text>
    <Text>
      <LocalizedErrorText error={new Error('never shown')} />
    </Text>
    <Text>
      <LocalizedErrorText error={new Error('never shown')} fallback="A text of the screen" />
    </Text>
  </Box>
)

export function MemoFields() {
  const [memo, setMemo] = useState('')
  const count = () => <Text fontSize={3}>{memo.length} / 28</Text>
  return (
    <Box gap={16} maxWidth="400px">
      <MemoTagField
        autoFocus
        value={memo}
        onChange={setMemo}
        maxMemoLength={28}
        CaracterCountComponent={count}
      />
      <MemoTagField showLabel={false} value="a memo" error={tooMuch} />
      <InputErrorText error={tooMuch} />
    </Box>
  )
}

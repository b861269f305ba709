import { configureStore } from '@reduxjs/toolkit'
import { useState } from 'react'
import { Provider } from 'react-redux'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { generateMockAccount, generateMockTokenAccount } from '#core/mock-bridge/mock-accounts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Button } from '../../older/buttons/button.tsx'
import { supplyFakeHost } from '../../older/kit/fake-host.ts'
import { Box } from '../../older/layout/box.tsx'
import { ModalBody } from '../../older/modal/modal-body.tsx'
import { ModalFrame } from '../../older/modal/modal-frame.tsx'
import { SelectInput } from '../../older/select/select-input.tsx'
import { StepSlider } from '../../older/select/step-slider.tsx'
import { AccountSelector } from './account-selector.tsx'
import { SelectCurrency } from './select-currency.tsx'

const currencies = ['bitcoin', 'ethereum', 'ripple', 'solana', 'cardano'].map(getCryptoCurrencyById)
const token: TokenCurrency = {
  type: 'TokenCurrency',
  id: 'ethereum/erc20/usd__coin',
  name: 'USD Coin',
  ticker: 'USDC',
  units: [{ name: 'USD Coin', code: 'USDC', magnitude: 6 }],
  contractAddress: '0xa0b8',
  parentCurrencyId: 'ethereum',
  tokenType: 'erc20',
}
const accounts = await Promise.all(
  currencies.flatMap(currency =>
    [0, 1].map(async index => {
      const account = await generateMockAccount(`${index}`, { currency, index })
      const isHolder = currency.id === 'ethereum' && index === 0
      return isHolder
        ? { ...account, subAccounts: [generateMockTokenAccount(0, account, token)] }
        : account
    }),
  ),
)
supplyFakeHost({ useAccounts: () => accounts })
const store = configureStore({ reducer: { walletState: () => ({ accountNames: {} }) } })

const speeds = [
  { value: 'slow', label: 'Slow' },
  { value: 'medium', label: 'Medium' },
  { value: 'fast', label: 'Fast, but only while the network has room for it' },
]
type Speed = (typeof speeds)[number]

const isFast = ({ value }: Speed) => value === 'fast'

export function Fields() {
  const [speed, setSpeed] = useState<Speed | null>(speeds[1] ?? null)
  const [chosen, setChosen] = useState<readonly Speed[]>(speeds.slice(0, 2))
  const field = { options: speeds, value: speed, onChange: setSpeed }
  return (
    <Box gap={16} maxWidth="400px">
      <SelectInput
        {...field}
        aria-label="Speed"
        isOptionDisabled={isFast}
        disabledTooltipText="The network is busy"
      />
      <SelectInput {...field} aria-label="Small" small width={200} isSearchable={false} />
      <SelectInput {...field} aria-label="Empty" value={null} placeholder="Choose a speed" />
      <SelectInput {...field} aria-label="Disabled" isDisabled />
      <SelectInput {...field} aria-label="Wrong" error={new Error('busy')} />
      <SelectInput
        aria-label="Several"
        isMulti
        options={speeds}
        value={chosen}
        onChange={setChosen}
      />
    </Box>
  )
}

export function Currencies() {
  const [currency, setCurrency] = useState<CryptoCurrency | null>(null)
  return (
    <SelectCurrency
      small
      width={260}
      aria-label="Currency"
      placeholder="Choose a currency"
      currencies={currencies}
      value={currency}
      onChange={setCurrency}
    />
  )
}

export function Accounts({ autoFocus = false }) {
  const [account, setAccount] = useState<AccountLike | undefined>(accounts[0])
  return (
    <Provider store={store}>
      <Box maxWidth="500px">
        <AccountSelector
          aria-label="Account"
          autoFocus={autoFocus}
          withSubAccounts
          value={account}
          onChange={setAccount}
        />
      </Box>
    </Provider>
  )
}

export function InAModal() {
  const [isOpened, setOpened] = useState(false)
  return (
    <Box horizontal>
      <Button outlineGrey onClick={() => setOpened(true)}>
        Open
      </Button>
      <ModalFrame centered isOpened={isOpened} onClose={() => setOpened(false)}>
        <ModalBody
          title="Account"
          onClose={() => setOpened(false)}
          render={() => <Accounts autoFocus />}
        />
      </ModalFrame>
    </Box>
  )
}

export function Slider() {
  const [step, setStep] = useState(2)
  const slider = { steps: 6, value: step, onChange: setStep }
  return (
    <Box gap={12} maxWidth="400px">
      <StepSlider {...slider} aria-label="Price" />
      <StepSlider {...slider} aria-label="Wrong price" error />
      <StepSlider {...slider} aria-label="Fixed price" disabled />
    </Box>
  )
}

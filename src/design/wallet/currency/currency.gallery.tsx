import { configureStore } from '@reduxjs/toolkit'
import { createContext, type ReactNode, useContext } from 'react'
import { Provider } from 'react-redux'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluesRates } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Currency, TokenCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import { supplyFakeHost } from '../../older/kit/fake-host.ts'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { CircleBackground } from './circle-background.tsx'
import { CounterValue } from './counter-value.tsx'
import { CryptoCurrencyIcon } from './crypto-currency-icon.tsx'
import { CurrencyBadge } from './currency-badge.tsx'
import { CurrencyCircleIcon } from './currency-circle-icon.tsx'
import { CurrencyUnitValue } from './currency-unit-value.tsx'
import { DerivationModeTag } from './derivation-mode-tag.tsx'
import { ParentCryptoCurrencyIcon } from './parent-crypto-currency-icon.tsx'
import { PlatformAppHeader } from './platform-app-header.tsx'

const bitcoin = getCryptoCurrencyById('bitcoin')
const ethereum = getCryptoCurrencyById('ethereum')
const dollar = findFiatCurrency('USD') as Currency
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

const Row = ({ children }: { children: ReactNode }) => (
  <Box horizontal gap={24} alignItems="center" fontSize={4}>
    {children}
  </Box>
)

const store = configureStore({
  reducer: { countervalues: countervaluesRates.reducer },
  preloadedState: { countervalues: { 'USD bitcoin': { latest: { price: 65_000, time: 0 } } } },
})

const oneAndAHalf = new BigNumber(150_000_000)

export const Amounts = () => (
  <Provider store={store}>
    <Row>
      <CounterValue currency={bitcoin} value={oneAndAHalf} alwaysShowSign />
      <CounterValue currency={bitcoin} value={oneAndAHalf} counterValue={12_345} prefix="≈ " />
      <CounterValue currency={ethereum} value={1} />
      <CounterValue currency={ethereum} value={1} placeholder="no price" counterValue={5} />
      <CurrencyUnitValue
        unit={bitcoin.units[0]}
        value={oneAndAHalf}
        showCode
        before="about "
        component={Text}
      />
    </Row>
  </Provider>
)

const DiscreetMode = createContext(false)
supplyFakeHost({ useDiscreetMode: () => useContext(DiscreetMode) })

export const Discreet = () => (
  <DiscreetMode value={true}>
    <Amounts />
  </DiscreetMode>
)

export const Icons = () => (
  <Box flow={4}>
    <Row>
      {[16, 30, 60].map(size => (
        <CryptoCurrencyIcon key={size} currency={bitcoin} size={size} />
      ))}
      <CryptoCurrencyIcon currency={token} size={40} />
      <CryptoCurrencyIcon currency={ethereum} size={40} overrideColor="#0f7b46" />
      <CryptoCurrencyIcon currency={dollar} size={40} />
    </Row>
    <Row>
      <ParentCryptoCurrencyIcon currency={bitcoin} />
      <ParentCryptoCurrencyIcon currency={token} bigger withTooltip />
    </Row>
    <Row>
      <CurrencyCircleIcon currency={bitcoin} />
      <CurrencyCircleIcon currency={getCryptoCurrencyById('ripple')} size={56} showCheckmark />
      <CurrencyCircleIcon currency={ethereum} size={56} showSpinner />
      <CurrencyCircleIcon currency={ethereum} size={56} showSpinner showCheckmark />
      <CurrencyCircleIcon currency={token} />
      <CircleBackground color="#8b50be" size={40}>
        <Text color="#fff">B</Text>
      </CircleBackground>
    </Row>
    <CurrencyBadge currency={bitcoin} />
  </Box>
)

const native = await generateMockAccount('gallery', { currency: bitcoin, operationsSize: 0 })

export const Tags = () => (
  <Row>
    {['', 'segwit', 'native_segwit', 'taproot'].map(derivationMode => (
      <Box horizontal alignItems="center" key={derivationMode}>
        Bitcoin {derivationMode}
        <DerivationModeTag account={{ ...native, derivationMode }} />
      </Box>
    ))}
  </Row>
)

const square =
  'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"%3E%3Cpath d="M0 0h1v1H0z" fill="%230f7b46"/%3E%3C/svg%3E'

export const Apps = () => (
  <Box flow={6} width={320} fontSize={4}>
    {(['stable', 'soon', 'experimental', 'debug'] as const).map((branch, index) => (
      <Box key={branch}>
        <PlatformAppHeader
          manifest={{
            name: index ? `Exchange ${branch}` : 'AnApplicationWithAnEndlesslyLongNameInOneWord',
            icon: index % 2 ? square : null,
            branch,
            content: { description: { en: index ? '' : 'Trades one coin for another.' } },
          }}
        />
      </Box>
    ))}
  </Box>
)

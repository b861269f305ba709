import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { generateMockAccount, generateMockTokenAccount } from '#core/mock-bridge/mock-accounts.ts'
import { DrawerProvider } from '#renderer/shell/drawer/drawer-provider.tsx'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

const dollarCoin: TokenCurrency = {
  type: 'TokenCurrency',
  id: 'ethereum/erc20/usd__coin',
  name: 'USD Coin',
  ticker: 'USDC',
  units: [{ name: 'USD Coin', code: 'USDC', magnitude: 6 }],
  contractAddress: '0xa0b86991c6218b36c1d19d4a2e9eb0ce3606eb48',
  parentCurrencyId: 'ethereum',
  tokenType: 'erc20',
}

const prices = { bitcoin: 84_000, ethereum: 2_900, dogecoin: 0.081, [dollarCoin.id]: 1 }
const DAY = 24 * 3_600_000

const accounts = await Promise.all(
  ['bitcoin', 'ethereum', 'dogecoin'].map(async id => {
    const currency = getCryptoCurrencyById(id)
    const account = await generateMockAccount('gallery', { currency, operationsSize: 200 })
    if (id !== 'ethereum') return account
    return { ...account, subAccounts: [generateMockTokenAccount(0, account, dollarCoin)] }
  }),
)

type Props = {
  /** Fills the store further, such as with answers of services. */
  prepare?: (store: AppStore) => void
  children: ReactNode
}

/** A wallet with a few coins and a year of prices, for scenes of the gallery. */
export function GalleryWallet({ prepare, children }: Props) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(replaceAccounts(accounts))
    store.dispatch(receiveRates(makeRates()))
    prepare?.(store)
    return store
  })
  return (
    <Provider store={store}>
      <LinkingProvider linking={{ openExternal: async () => undefined }}>
        <DrawerProvider>{children}</DrawerProvider>
      </LinkingProvider>
    </Provider>
  )
}

function makeRates() {
  const now = Date.now()
  return Object.fromEntries(
    Object.entries(prices).map(([id, price], seed) => {
      const priceAt = (daysAgo: number) =>
        id === dollarCoin.id
          ? price
          : price * (1 - daysAgo / 900 + 0.06 * Math.sin(daysAgo / 9 + seed) * Math.min(1, daysAgo))
      const series = (count: number, step: number, length: number) =>
        Object.fromEntries(
          Array.from({ length: count }, (_, index) => [
            new Date(now - index * step).toISOString().slice(0, length),
            priceAt((index * step) / DAY),
          ]),
        )
      const history = {
        daily: series(400, DAY, '2024-05-31'.length),
        hourly: series(192, DAY / 24, '2024-05-31T13'.length),
        askedFrom: '',
        askedTo: '',
      }
      return [`USD ${id}`, { latest: { price, time: now }, history }]
    }),
  )
}

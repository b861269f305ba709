import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { ExchangeCompletedStep } from './exchange-completed-step.tsx'

const [bitcoin, ripple] = ['bitcoin', 'ripple'].map(getCryptoCurrencyById)
const offer = {
  exchange: {
    fromAccount: makeTestAccount('xpub', { currency: bitcoin }),
    toAccount: makeTestAccount('rReceiver', { currency: ripple }),
  },
  exchangeType: ExchangeType.SWAP,
  provider: 'changelly',
  swapId: 'swap-1',
  transaction: { family: 'bitcoin', amount: new BigNumber(1), recipient: '' },
} as Partial<ExchangeOffer> as ExchangeOffer

const store = createStore()
const show = (isUnanswered: boolean) => () => (
  <Provider store={store}>
    <ExchangeCompletedStep {...offer} isUnanswered={isUnanswered} />
  </Provider>
)

export const Completed = show(false)
export const Unanswered = show(true)

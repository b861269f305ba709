import { randomUUID } from 'node:crypto'
import { BigNumber } from '#core/amounts/big-number.ts'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import { failure, jsonService } from '../../service.ts'
import { createPrices } from '../../services/countervalues.ts'
import { listMarkets } from '../../services/markets.ts'
import { tokens } from '../evm/chain/chain-rows.ts'
import { offerWithdrawal, openTradingDesk, perpsProvider } from '../perpetuals/trading-accounts.ts'
import { type ChainDesk, type Deposit, findDesk, listDesks } from './chain-desks.ts'
import { listProviders, signOffer } from './providers.ts'
import { findTradeMessage, toAmountBytes } from './trade-schema.ts'

type Body = Record<string, string> & { providers?: string[] }

/** A trade that a provider has offered. */
type Trade = {
  provider: string
  from: ChainDesk
  deposit: Deposit
  amount: bigint
  /** Only of a swap. */
  payout?: { desk: ChainDesk; address: string; amount: bigint }
  isPaidOut: boolean
  isCancelled: boolean
}

const trades = new Map<string, Trade>()
const rates = new Map<string, BigNumber>()
const LEAST_DOLLARS = 10
const SHARE = 0.99

let prices: ReturnType<typeof createPrices> | undefined

/** Units of the second currency for one of the first, after the provider has taken its part. */
function findRate(from: string, to: string): BigNumber {
  prices ??= createPrices(listMarkets(tokens))
  const rate = prices.rateAt(from, to, Date.now())
  if (!rate) throw failure(400, `no rate from ${from} to ${to}`)
  return new BigNumber((rate * SHARE).toPrecision(12))
}

const requireDesk = (currencyId: string | undefined): ChainDesk => {
  const desk = findDesk(currencyId ?? '')
  if (!desk) throw failure(400, `no desk for "${currencyId}"`)
  return desk
}

const magnitudeOf = ({ units }: CryptoOrTokenCurrency) => units[0]?.magnitude ?? 0
const toSmallest = (amount: BigNumber, currency: CryptoOrTokenCurrency) =>
  BigInt(amount.shiftedBy(magnitudeOf(currency)).integerValue(BigNumber.ROUND_DOWN).toFixed())

async function openTrade(body: Body, payout?: Trade['payout']): Promise<[string, Trade]> {
  const from = requireDesk(body.from)
  const id = randomUUID()
  const trade: Trade = {
    provider: body.provider ?? '',
    from,
    deposit: await from.openDeposit(id),
    amount: BigInt(body.amountFromInSmallestDenomination ?? 0),
    ...(payout && { payout }),
    isPaidOut: false,
    isCancelled: false,
  }
  trades.set(id, trade)
  return [id, trade]
}

const describeDeposit = ({ deposit: { address, extraId } }: Trade) => ({
  payinAddress: address,
  payinExtraId: extraId ?? null,
})

const encode = (name: Parameters<typeof findTradeMessage>[0], fields: object) => {
  const message = findTradeMessage(name)
  return message.encode(message.create(fields)).finish()
}

const toIdBytes = ({ deviceTransactionId = '' }: Body) => Buffer.from(deviceTransactionId, 'hex')

/** Swap providers on the sandbox's chains: they wait for the money and pay out the other coin. */
export const swapService = jsonService('swap', {
  '/v5/currencies/all': () => ({
    currencyGroups: [{ supportedCurrencies: listDesks().map(({ currency }) => currency.id) }],
  }),
  '/v5/currencies/from': ({ 'currency-to': target }) => ({
    currencyGroups: listDesks()
      .filter(({ currency }) => currency.id !== target)
      .map(({ currency }) => ({
        network: isTokenCurrency(currency) ? currency.parentCurrencyId : currency.id,
        supportedCurrencies: [currency.id],
      })),
  }),

  '/v5/quote'(_query, request) {
    const body = request as Body
    const { sendCurrencyId = '', receiveCurrencyId = '' } = body
    const { currency } = requireDesk(receiveCurrencyId)
    const fees = findDesk(sendCurrencyId)?.currency.id
    const amount = new BigNumber(body.amountFrom ?? 0)
    const least = new BigNumber(LEAST_DOLLARS).div(findRate(sendCurrencyId, 'USD'))
    const providers = listProviders('swap').filter(({ id, isOnDemand }) =>
      body.providers?.length ? body.providers.includes(id) : !isOnDemand,
    )
    if (amount.lt(least)) {
      const parameter = { minAmount: least.toPrecision(4) }
      const error = { code: 'amount_off_limits', message: 'too little', parameter }
      return { quotes: [], errors: providers.map(({ id }) => ({ ...error, provider: id })) }
    }
    const quotes = providers.map(({ id: provider }, index) => {
      const quoteId = randomUUID()
      const rate = findRate(sendCurrencyId, receiveCurrencyId).times(1 - index / 500)
      rates.set(quoteId, rate)
      const receiveAmount = amount.times(rate).toFixed(magnitudeOf(currency), BigNumber.ROUND_DOWN)
      const quoteDetails = { receiveAmount, networkFees: { currencyId: fees } }
      return {
        provider,
        quoteId,
        rate: rate.toFixed(),
        type: 'float',
        quoteDetails,
        ...(provider === perpsProvider && offerWithdrawal(body, receiveAmount)),
      }
    })
    return { quotes, errors: [] }
  },

  async '/v5/swap'(_query, request) {
    const body = request as Body
    const { provider = '', from = '', to = '', address = '', refundAddress = '' } = body
    const [source, target] = [requireDesk(from), requireDesk(to)]
    const desk = provider === perpsProvider ? openTradingDesk(target) : target
    const rate = rates.get(body.rateId ?? '') ?? findRate(from, to)
    const sent = new BigNumber(body.amountFromInSmallestDenomination ?? 0)
    const received = sent.shiftedBy(-magnitudeOf(source.currency)).times(rate)
    const payout = { desk, address, amount: toSmallest(received, desk.currency) }
    const [swapId, trade] = await openTrade(body, payout)
    const { payinAddress, payinExtraId } = describeDeposit(trade)
    const offer = encode('NewTransactionResponse', {
      payinAddress,
      payinExtraId: payinExtraId ?? '',
      refundAddress,
      payoutAddress: address,
      currencyFrom: source.currency.ticker,
      currencyTo: desk.currency.ticker,
      amountToProvider: toAmountBytes(trade.amount),
      amountToWallet: toAmountBytes(payout.amount),
      deviceTransactionIdNg: toIdBytes(body),
    })
    return { ...signOffer('swap', provider, offer), swapId, payinAddress, payinExtraId }
  },

  async '/v5/swap/status'(_query, requests) {
    const asked = requests as { provider: string; swapId: string }[]
    return Promise.all(
      asked.map(async request => ({ ...request, ...(await settle(trades.get(request.swapId))) })),
    )
  },
  '/v5/swap/accepted': () => ({}),
  '/v5/swap/cancelled'(_query, body) {
    const trade = trades.get((body as Body).swapId ?? '')
    if (trade) trade.isCancelled = true
    return {}
  },

  async '/sell'(_query, request) {
    const body = request as Body
    const { provider, outCurrency = 'EUR', traderEmail = 'user@example.com' } = body
    const [sellId, trade] = await openTrade(body)
    const { currency } = trade.from
    const cents = findRate(currency.id, outCurrency)
      .times(String(trade.amount))
      .shiftedBy(2 - magnitudeOf(currency))
    const offer = encode('NewSellResponse', {
      traderEmail,
      outCurrency,
      inCurrency: currency.ticker,
      inAmount: toAmountBytes(trade.amount),
      inAddress: trade.deposit.address,
      inExtraId: trade.deposit.extraId ?? '',
      outAmount: { coefficient: toAmountBytes(BigInt(cents.toFixed(0))), exponent: 2 },
      deviceTransactionId: toIdBytes(body),
    })
    return { ...signOffer('sell', provider, offer), sellId, ...describeDeposit(trade) }
  },

  async '/fund'(_query, request) {
    const body = request as Body
    const { provider, accountName = 'Savings', userId = '1' } = body
    const [fundId, trade] = await openTrade(body)
    const offer = encode('NewFundResponse', {
      userId,
      accountName,
      inCurrency: trade.from.currency.ticker,
      inAmount: toAmountBytes(trade.amount),
      inAddress: trade.deposit.address,
      inExtraId: trade.deposit.extraId ?? '',
      deviceTransactionId: toIdBytes(body),
    })
    return { ...signOffer('fund', provider, offer), fundId, ...describeDeposit(trade) }
  },
})

/** Pays out as soon as the money is there. */
async function settle(trade: Trade | undefined) {
  if (!trade) return { status: 'unknown' }
  const { payout, from, deposit, amount } = trade
  const isPaid = (await from.countReceived(deposit)) >= amount
  if (!isPaid) return { status: trade.isCancelled ? 'expired' : 'pending' }
  if (payout && !trade.isPaidOut) {
    trade.isPaidOut = true
    await payout.desk.payOut(payout.address, payout.amount)
  }
  if (!payout) return { status: 'finished' }
  const finalAmount = new BigNumber(String(payout.amount)).shiftedBy(
    -magnitudeOf(payout.desk.currency),
  )
  return { status: 'finished', finalAmount: finalAmount.toFixed() }
}

const ids = () => ['bitcoin', 'ethereum', 'ripple']

/** What can be bought and sold for money. */
export const rampService = jsonService('ramp', {
  '/buy/provider/currencies': () => ({ onRamp: { moonpay: ids() } }),
  async '/buy/order'(_query, order) {
    const { currency: currencyId = '', address = '', dollars = '0' } = order as Body
    const { currency, payOut } = requireDesk(currencyId)
    const amount = new BigNumber(dollars).div(findRate(currencyId, 'USD')).times(SHARE ** 2)
    await payOut(address, toSmallest(amount, currency))
    return { currency: currencyId, amount: amount.toFixed(magnitudeOf(currency)) }
  },
  '/sell/provider/currencies': () => ({ moonpay: ids() }),
})

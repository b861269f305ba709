import { ask } from './wallet-client.js'

/**
 * @typedef {{ id: string, name: string, address: string, currency: string }} Account
 * @typedef {{ family: string, parent?: string, units: { code: string, magnitude: number }[] }} Coin
 */

/** @param {string[]} [currencyIds] @returns {Promise<Account>} */
export async function chooseAccount(currencyIds) {
  return (await ask('account.request', { currencyIds })).rawAccount
}

/**
 * What the wallet signs and sends.
 * @param {Account} account
 * @param {string} recipient
 * @param {string} amount in whole units
 * @param {string | null} [tag] what the receiver needs to know
 */
export async function describePayment({ currency }, recipient, amount, tag) {
  const { units, parent, ...coin } = await findCoin(currency)
  // A token is paid as the coin of its chain is.
  const { family } = parent ? await findCoin(parent) : coin
  return {
    family,
    recipient,
    amount: toSmallest(amount, units[0]?.magnitude ?? 0),
    ...(tag && (family === 'ripple' ? { tag: Number(tag) } : { memo: tag })),
    ...(family === 'solana' && { model: { kind: 'transfer', uiState: { memo: tag ?? '' } } }),
  }
}

/**
 * From the quote to the payment, as the maker's own pages do it.
 * @param {'SWAP' | 'SELL' | 'FUND'} exchangeType
 * @param {{ from: Account, to?: Account, amount: string }} trade
 */
export async function trade(exchangeType, { from, to, amount }) {
  const isSwap = exchangeType === 'SWAP'
  const quote = isSwap
    ? await findQuote(from, /** @type {Account} */ (to), amount)
    : { provider: 'moonpay', quoteId: '', rate: undefined }
  const { provider } = quote
  const accounts = { fromAccountId: from.id, ...(to && { toAccountId: to.id }) }
  const { transactionId } = await ask('custom.exchange.start', {
    exchangeType,
    provider,
    ...accounts,
  })
  const { amount: amountFromInSmallestDenomination } = await describePayment(from, '', amount)
  const path = { SWAP: 'v5/swap', SELL: 'sell', FUND: 'fund' }[exchangeType]
  const offer = await post(`/swap/${path}`, {
    provider,
    from: from.currency,
    to: to?.currency,
    amountFromInSmallestDenomination,
    address: to?.address,
    refundAddress: from.address,
    rateId: quote.quoteId,
    deviceTransactionId: transactionId,
  })
  const { swapId, payinAddress, payinExtraId } = offer
  const { transactionHash } = await ask('exchange.complete', {
    provider,
    exchangeType,
    ...accounts,
    feeStrategy: 'MEDIUM',
    rawTransaction: await describePayment(from, payinAddress, amount, payinExtraId),
    hexBinaryPayload: offer.binaryPayload,
    hexSignature: offer.signature,
    ...(isSwap && { swapId, rate: Number(quote.rate) }),
  })
  return { provider, transactionHash, ...(isSwap && { swapId }) }
}

/** @param {Account} from @param {Account} to @param {string} amountFrom */
async function findQuote(from, to, amountFrom) {
  const { quotes, errors } = await post('/swap/v5/quote', {
    sendCurrencyId: from.currency,
    receiveCurrencyId: to.currency,
    amountFrom,
  })
  const [best] = quotes
  if (!best) throw new Error(errors[0]?.message ?? 'nobody offers this')
  return best
}

/** @param {string} path @param {object} body */
export async function post(path, body) {
  const response = await fetch(path, { method: 'POST', body: JSON.stringify(body) })
  const answer = await response.json()
  if (!response.ok) throw new Error(answer.message ?? answer.error)
  return answer
}

/** @param {string} currencyId @returns {Promise<Coin>} */
async function findCoin(currencyId) {
  const { currencies } = await ask('currency.list', { currencyIds: [currencyId] })
  return currencies[0]
}

/** @param {string} amount @param {number} magnitude */
export function toSmallest(amount, magnitude) {
  const [whole = '', part = ''] = amount.split('.')
  return BigInt(whole + part.padEnd(magnitude, '0').slice(0, magnitude)).toString()
}

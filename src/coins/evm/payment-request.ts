import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { CurrencyUri, RequestQuery } from '#core/currencies/payment-request.ts'
import { readPositiveAmount } from '#core/currencies/uri-amount.ts'

/** `[pay-]<address>[@<chain id>][/transfer]` */
const TARGET = /^(?:pay-)?([^@/]+)(?:@(\d+))?(\/transfer)?$/

/** Reads an EIP-681 request; gives nothing for a contract call other than a token transfer. */
export function parseEthereumRequest(
  target: string,
  query: RequestQuery,
  ownCurrency: CryptoCurrency,
): CurrencyUri | undefined {
  const match = TARGET.exec(target)
  if (!match) return undefined
  const [, contractOrPayee = '', chainId, isTokenTransfer] = match
  const { value, amount: ether, address: payee, gas, gasLimit, gasPrice: price, ...others } = query
  const address = isTokenTransfer ? payee : contractOrPayee
  if (!address) return undefined

  const currency = chainId ? findByChainId(Number(chainId)) : ownCurrency
  if (!currency) return { address }
  const amount = readPositiveAmount(value) ?? readPositiveAmount(ether, 18)
  const userGasLimit = readPositiveAmount(gasLimit ?? gas)
  const gasPrice = readPositiveAmount(price)
  return {
    ...others,
    address,
    currency,
    ...(isTokenTransfer ? { tokenAddress: contractOrPayee } : amount && { amount }),
    ...(userGasLimit && { userGasLimit }),
    ...(gasPrice && { gasPrice }),
  }
}

function findByChainId(chainId: number) {
  return listCryptoCurrencies(true).find(one => one.ethereumLikeInfo?.chainId === chainId)
}

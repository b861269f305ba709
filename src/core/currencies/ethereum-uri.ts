import { listCryptoCurrencies } from './crypto-currencies.ts'
import type { CurrencyUri } from './currency-uri.ts'
import { readPositiveAmount } from './uri-amount.ts'

/** `[pay-]<address>[@<chain id>][/transfer]` */
const TARGET = /^(?:pay-)?([^@/]+)(?:@(\d+))?(\/transfer)?$/

/** Reads an EIP-681 request; gives nothing for a contract call other than a token transfer. */
export function parseEthereumRequest(
  target: string,
  query: Record<string, string>,
): CurrencyUri | undefined {
  const match = TARGET.exec(target)
  if (!match) return undefined
  const [, contractOrPayee = '', chainId = '1', isTokenTransfer] = match
  const { value, amount: ether, address: payee, gas, gasLimit, gasPrice: price, ...others } = query
  const address = isTokenTransfer ? payee : contractOrPayee
  if (!address) return undefined

  const currency = findByChainId(Number(chainId))
  if (!currency) return { address }
  const amount = readPositiveAmount(value) ?? readPositiveAmount(ether, 18)
  const userGasLimit = readPositiveAmount(gasLimit ?? gas)
  const gasPrice = readPositiveAmount(price)
  return {
    ...others,
    address,
    currency,
    ...(amount && !isTokenTransfer && { amount }),
    ...(userGasLimit && { userGasLimit }),
    ...(gasPrice && { gasPrice }),
  }
}

function findByChainId(chainId: number) {
  return listCryptoCurrencies(true).find(one => one.ethereumLikeInfo?.chainId === chainId)
}

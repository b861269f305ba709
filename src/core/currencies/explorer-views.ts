import type { CryptoCurrency, ExplorerView } from './currency.ts'

type View = ExplorerView | null | undefined

export function getDefaultExplorerView(currency: CryptoCurrency): ExplorerView | undefined {
  return currency.explorerViews[0]
}

export function getTransactionExplorerUrl(view: View, hash: string): string | undefined {
  return fill(view?.tx, { hash })
}

export function getAddressExplorerUrl(view: View, address: string): string | undefined {
  return fill(view?.address, { address })
}

export function getTokenExplorerUrl(
  view: View,
  contractAddress: string,
  address: string,
): string | undefined {
  return fill(view?.token, { contractAddress, address })
}

export function getStakePoolExplorerUrl(view: View, poolId: string): string | undefined {
  return fill(view?.stakePool, { poolId })
}

function fill(template: string | undefined, values: Record<string, string>): string | undefined {
  return template?.replace(/\$(\w+)/g, (name, key) => values[key] ?? name)
}

import type { CryptoCurrency, ExplorerView, Unit } from '../currency.ts'
import { mapUnits } from '../map-units.ts'

type Defaults = 'family' | 'managerAppName' | 'scheme' | 'units' | 'explorerViews'
type Coin = Omit<CryptoCurrency, 'type' | Defaults> &
  Partial<Pick<CryptoCurrency, Defaults>> & { magnitude?: number; explorer?: ExplorerView }

/** Fills in what most chains share: a family and a device app of their own, one unit, one explorer. */
export function defineCoin({ magnitude = 0, explorer, ...coin }: Coin): CryptoCurrency {
  return {
    type: 'CryptoCurrency',
    family: coin.id,
    managerAppName: coin.name,
    scheme: coin.id.replaceAll('_', ''),
    units: [unit(coin.ticker, magnitude)],
    explorerViews: explorer ? [explorer] : [],
    ...coin,
  }
}

export function unit(code: string, magnitude: number, name = code): Unit {
  return { name, code, magnitude }
}

type TestNetwork = Partial<CryptoCurrency> & { id: string; name: string }

/** Its coins carry a "t", so that nobody takes them for money. Explorers rarely serve both networks. */
export function defineTestNetwork(main: CryptoCurrency, test: TestNetwork): CryptoCurrency {
  return {
    ...main,
    isTestnetFor: main.id,
    scheme: test.id.replaceAll('_', ''),
    units: mapUnits(main.units, main => ({ ...main, code: `t${main.code}` })),
    explorerViews: [],
    ...test,
  }
}

/** `$hash` and `$address` stand in the page addresses, as in `tx/$hash`. */
export function explorer(
  site: string,
  tx = 'tx/$hash',
  address = 'address/$address',
): ExplorerView {
  return { tx: `https://${site}/${tx}`, address: `https://${site}/${address}` }
}

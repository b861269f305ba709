import { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import { createXpubEngine, type XpubEngine } from '../engine/xpub-engine.ts'
import { addressAt, testXpub } from './test-wallet.ts'

type TestCoin = { satoshis: number /** Absent while no block holds it. */; height?: number }

/** The first account of the test seed with these coins, each from a transaction of its own. */
export function makeTestEngine(coins: TestCoin[]): XpubEngine {
  const address = addressAt(0, 0)
  const received_at = new Date(0).toISOString()
  const transactions = coins.map(({ satoshis, height }, number) => ({
    id: toTestId(number),
    received_at,
    fees: '0',
    inputs: [],
    ...(height !== undefined && { block: { height, hash: `${height}`, time: received_at } }),
    outputs: [{ output_index: 0, address, value: String(satoshis) }],
  }))
  const confirmed = transactions.flatMap(({ block, ...rest }) => (block ? { ...rest, block } : []))
  const pending = transactions.filter(({ block }) => !block)
  const change = { address: addressAt(1, 0), confirmed: [], pending: [] }
  const keys = { xpub: testXpub, derivationMode: WalletDerivationMode.NATIVE_SEGWIT }
  return {
    ...createXpubEngine({ ...keys, currencyId: 'bitcoin' }),
    freshAddress: addressAt(0, 1),
    freshAddressIndex: 1,
    branches: [[{ address, confirmed, pending }], [change]],
  }
}

/** Of the coin's transaction. */
export function toTestId(number: number): string {
  return number.toString(16).padStart(64, '0')
}

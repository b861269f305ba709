import { cryptoFactory } from '#coins/bitcoin/address/currency-codec.ts'
import { getWalletAccountPath, makeWalletParams } from '#coins/bitcoin/engine/wallet-account.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getNewAccountModes } from '#core/derivation/derivation-modes.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { secp256k1Key } from '../../../device/test-keys.ts'
import { type Chain, createChain } from './chain.ts'
import { chainCurrencyIds, getChainRules } from './chain-rules.ts'

const chains = new Map<string, Promise<Chain>>()

/** The one chain of a currency in this process. */
export async function findChain(currencyId: string): Promise<Chain | undefined> {
  if (!chainCurrencyIds.includes(currencyId)) return undefined
  const chain = chains.get(currencyId) ?? startChain(currencyId)
  chains.set(currencyId, chain)
  return chain
}

const DAY = 24 * 60 * 60 * 1000
/** In the smallest unit, oldest first. */
const gifts = [1_500_000_000n, 125_000_000n, 8_000_000n]

/** With some payments to the first account of the test seed, one a day. */
async function startChain(currencyId: string): Promise<Chain> {
  const chain = createChain(getChainRules(currencyId))
  const currency = getCryptoCurrencyById(currencyId)
  const [mode = ''] = getNewAccountModes(currency)
  const params = makeWalletParams(currency, mode, 0)
  const { node } = secp256k1Key(splitDerivationPath(getWalletAccountPath(params)))
  const { getAddress } = cryptoFactory(currencyId)
  for (const [index, amount] of gifts.entries()) {
    const address = await getAddress(params.derivationMode, node.publicExtendedKey, 0, index)
    const time = new Date(Date.now() - (gifts.length - index) * DAY)
    chain.pay([{ address, amount }], time)
    chain.mine({ time })
  }
  return chain
}

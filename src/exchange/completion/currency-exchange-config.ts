import { calServiceClient } from '#core/crypto-assets/signed-descriptors.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { readHex } from '#core/encoding/hex.ts'
import { getSigningEnvironments } from '../swap-service/providers.ts'

/** How the device shall show a currency, signed by the maker. */
export type CurrencyExchangeConfig = { config: Uint8Array; signature: Uint8Array }

/** On these networks, the device knows the coin as the token that it also is. */
const knownAsTokens: Record<string, string> = {
  arc: 'arc/erc20/usdc_0x3600000000000000000000000000000000000000',
  arc_testnet: 'arc_testnet/erc20/usdc_0x3600000000000000000000000000000000000000',
}

export const isKnownAsToken = ({ id }: CryptoOrTokenCurrency) => Object.hasOwn(knownAsTokens, id)

export async function getCurrencyExchangeConfig(
  currency: CryptoOrTokenCurrency,
): Promise<CurrencyExchangeConfig> {
  const id = (isKnownAsToken(currency) && knownAsTokens[currency.id]) || currency.id
  const env = getSigningEnvironments().talisoSignatureEnv
  const found = await calServiceClient.findCurrencyData(id, { env })
  const config = readHex(found.config)
  const signature = readHex(found.signature)
  if (!config || !signature) throw new Error(`Exchange, missing configuration for ${id}`)
  return { config, signature }
}

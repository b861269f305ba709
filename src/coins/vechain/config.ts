import type { CurrencyConfig } from '#core/config/currency-config.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'

export type VechainConfig = CurrencyConfig & {
  node: { url: string }
  /** The last byte of the chain's first block, by which transactions name their chain. */
  chainTag?: number
}

/** For the family's descriptor. */
export const vechainConfigDefaults: { config_currency_vechain: VechainConfig } = {
  config_currency_vechain: { status: { type: 'active' }, node: { url: '' } },
}

/** Stands for whoever the user has not named yet; nothing is ever sent there. */
export const VECHAIN_ESTIMATION_RECIPIENT = '0x7567D83b7b8d80ADdCb281A71d54Fc7B3364ffed'

const VECHAIN_DEFAULT_CHAIN_TAG = 0x4a

export function getVechainNodeUrl({ node }: Partial<VechainConfig>): string {
  if (node?.url) return node.url
  throw new ServiceNotConfigured('vechain: node.url is missing from the coin config')
}

export function getVechainChainTag({ chainTag = -1 }: Partial<VechainConfig>): number {
  const isByte = Number.isInteger(chainTag) && chainTag >= 0 && chainTag <= 255
  return isByte ? chainTag : VECHAIN_DEFAULT_CHAIN_TAG
}

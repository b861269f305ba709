import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'

export type CosmosChain = {
  /** By this name its nodes know it. A number behind it counts how often it has begun anew. */
  chainId: string
  /** Addresses of accounts begin with it. */
  prefix: string
  /** What a unit of gas usually costs, in the smallest unit. */
  gasPrice: string
  /** Where its nodes tell the present price, when not in their own settings. */
  livePrice?: { path: string; member: string }
  /** How the chain calls keys whose addresses are made as Ethereum's. */
  ethereumKeyType?: string
  /** Stakes wait for the end of an epoch. */
  hasEpochs?: boolean
  /** Where the chain has gone. */
  movedTo?: string
}

const TXFEES = 'txfees/v1beta1/cur_eip_base_fee'

const chains: Record<string, CosmosChain> = {
  cosmos: {
    chainId: 'cosmoshub',
    prefix: 'cosmos',
    gasPrice: '0.025',
    livePrice: { path: '/feemarket/v1/gas_price/uatom', member: 'price.amount' },
  },
  osmo: {
    chainId: 'osmosis',
    prefix: 'osmo',
    gasPrice: '0.1',
    livePrice: { path: `/osmosis/${TXFEES}`, member: 'base_fee' },
  },
  injective: {
    chainId: 'injective-1',
    prefix: 'inj',
    gasPrice: '160000000',
    livePrice: { path: `/injective/${TXFEES}`, member: 'base_fee.base_fee' },
    ethereumKeyType: '/injective.crypto.v1beta1.ethsecp256k1.PubKey',
  },
  dydx: { chainId: 'dydx-mainnet', prefix: 'dydx', gasPrice: '12500000000' },
  babylon: { chainId: 'bbn', prefix: 'bbn', gasPrice: '0.007', hasEpochs: true },
  mantra: {
    chainId: 'mantra',
    prefix: 'mantra',
    gasPrice: '80000000000',
    livePrice: { path: '/cosmos/evm/feemarket/v1/base_fee', member: 'base_fee' },
    ethereumKeyType: '/cosmos.evm.crypto.v1.ethsecp256k1.PubKey',
  },
  axelar: { chainId: 'axelar-dojo', prefix: 'axelar', gasPrice: '0.007' },
  crypto_org: { chainId: 'crypto-org-chain-mainnet', prefix: 'cro', gasPrice: '0.03' },
  secret_network: { chainId: 'secret', prefix: 'secret', gasPrice: '0.1' },
  stride: { chainId: 'stride', prefix: 'stride', gasPrice: '0.005' },
  coreum: { chainId: 'coreum-mainnet', prefix: 'core', gasPrice: '0.0625' },
  persistence: { chainId: 'core', prefix: 'persistence', gasPrice: '0.025' },
  desmos: { chainId: 'desmos-mainnet', prefix: 'desmos', gasPrice: '0.03' },
  xion: { chainId: 'xion-mainnet', prefix: 'xion', gasPrice: '0.001' },
  nyx: { chainId: 'nyx', prefix: 'n', gasPrice: '0.025' },
  gonka: { chainId: 'gonka-mainnet', prefix: 'gonka', gasPrice: '0' },
  stargaze: { chainId: 'stargaze', prefix: 'stars', gasPrice: '1', movedTo: 'Cosmos Hub' },
  binance_beacon_chain: {
    chainId: 'Binance-Chain-Tigris',
    prefix: 'bnb',
    gasPrice: '0',
    movedTo: 'BNB Smart Chain',
  },
}

/** As users know it, when it is the currency's. Test networks have other names. */
export function nameChain(currencyId: string, chainId: string): string {
  const own = getCosmosChain(currencyId).chainId
  const isOwn = chainId.startsWith(own) && /^(-\d+)?$/.test(chainId.slice(own.length))
  return isOwn ? `${getCryptoCurrencyById(currencyId).name} (${own})` : chainId
}

export const cosmosCurrencyIds = Object.keys(chains)

export function getCosmosChain(currencyId: string): CosmosChain {
  const chain = Object.hasOwn(chains, currencyId) ? chains[currencyId] : undefined
  if (!chain) throw new Error(`${currencyId} is not supported`)
  return chain
}

/** The coin's smallest unit, as the chain writes it. */
export const getDenom = (currencyId: string): string =>
  getCryptoCurrencyById(currencyId).units.at(-1)?.code ?? ''

export type CosmosConfig = CurrencyConfig & {
  /** Where a node's REST service stands. */
  lcd: string
  /** Its address. It comes first in lists. */
  talisoValidator?: string
}

/** For the family's descriptor. */
export const cosmosConfigDefaults: Record<string, CosmosConfig> = Object.fromEntries(
  Object.entries(chains).map(([id, { movedTo }]) => {
    const from = getCryptoCurrencyById(id).name
    const status = movedTo ? ({ type: 'migration', from, to: movedTo } as const) : activeWithStaking
    return [
      `config_currency_${id}`,
      { status, lcd: '', ...(movedTo && { disableDelegation: true }) },
    ]
  }),
)

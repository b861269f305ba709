import { ownValue } from '#core/collections/own-value.ts'

export type ProviderDetails = {
  displayName: string
  /** An exchange that keeps the money meanwhile, or contracts on a chain. */
  type: 'CEX' | 'DEX'
  /** Asks some of its users who they are. */
  needsKYC: boolean
  needsBearerToken: boolean
  /** The device's Exchange app checks its offers. */
  useInExchangeApp: boolean
  termsOfUseUrl?: string
  supportUrl?: string
  mainUrl?: string
  usefulUrls?: string[]
}

const exchange = {
  type: 'CEX',
  needsKYC: false,
  needsBearerToken: false,
  useInExchangeApp: true,
} as const
const onChain = { ...exchange, type: 'DEX' } as const

const changelly: ProviderDetails = {
  ...exchange,
  displayName: 'Changelly',
  needsKYC: true,
  termsOfUseUrl: 'https://changelly.com/terms-of-use',
  supportUrl: 'https://support.changelly.com',
  mainUrl: 'https://changelly.com',
  usefulUrls: ['https://changelly.com/terms-of-use', 'https://changelly.com/aml-kyc'],
}

/** What the wallet says of each swap provider. Their keys come from the crypto-assets service. */
export const swapProviders: Record<string, ProviderDetails> = {
  changelly,
  changelly_v2: changelly,
  cic: { ...exchange, displayName: 'CIC', needsKYC: true },
  exodus: { ...exchange, displayName: 'Exodus', mainUrl: 'https://www.exodus.com' },
  moonpay: {
    ...exchange,
    displayName: 'MoonPay',
    needsKYC: true,
    mainUrl: 'https://www.moonpay.com',
  },
  moonpay_trade: {
    ...exchange,
    displayName: 'MoonPay Trade',
    needsKYC: true,
    mainUrl: 'https://www.moonpay.com',
  },
  nearintents: { ...onChain, displayName: 'NEAR Intents', mainUrl: 'https://near-intents.org' },
  thorswap: { ...onChain, displayName: 'THORSwap', mainUrl: 'https://www.thorswap.finance' },
  lifi: { ...onChain, displayName: 'LI.FI', mainUrl: 'https://li.fi' },
  swapsxyz: { ...onChain, displayName: 'Swaps.xyz' },
  uniswap: { ...onChain, displayName: 'Uniswap', mainUrl: 'https://uniswap.org' },
  oneinchfusion: { ...onChain, displayName: '1inch Fusion', mainUrl: 'https://1inch.io' },
  swapkit_hyperliquid: { ...onChain, displayName: 'SwapKit' },
}

const findProvider = (id: string): ProviderDetails | undefined => ownValue(swapProviders, id)

export const getProviderTermsOfUseUrl = (id: string) => findProvider(id)?.termsOfUseUrl

/** Empty for one that the wallet does not know. */
export const getProviderName = (id: string): string => findProvider(id)?.displayName ?? ''

export function getProviderNoticeType(id: string) {
  return id === 'cic' || id === 'changelly'
    ? ({ message: 'provider', learnMore: false } as const)
    : ({ message: 'default', learnMore: true } as const)
}

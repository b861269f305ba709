import { z } from 'zod'
import { feature, params, texts } from '../feature-flag.ts'

const stakingRedirects = () =>
  z.record(
    z.string(),
    z.looseObject({
      platform: z.string(),
      queryParams: z.record(z.string(), z.string()).optional(),
    }),
  )

const variant = () => params({ variantId: z.string() })

/** Trade, yield and the embedded apps that offer them. */
export const serviceFeatures = {
  stakePrograms: feature(
    'Who stakes a currency: the wallet itself (list) or an embedded app (redirects)',
    () =>
      params({
        list: texts,
        redirects: stakingRedirects(),
        versions: z.array(
          z.looseObject({
            desktop_version: z.string().optional(),
            redirects: stakingRedirects().optional(),
          }),
        ),
      }),
    {
      enabled: true,
      params: {
        // Those whose family is still missing wait for it.
        list: [
          'monad',
          'sei_evm',
          'solana',
          'celo',
          'aptos',
          'sui',
          'tezos',
          'near',
          'multiversx',
          'polkadot',
          'assethub_polkadot',
          'westend',
          'hedera',
          'mina',
          'cardano',
          'aleo',
          'stacks',
          'tron',
          'algorand',
          'internet_computer',
          'cosmos',
          'osmo',
          'injective',
          'dydx',
          'babylon',
          'mantra',
          'axelar',
          'crypto_org',
          'secret_network',
          'stride',
          'coreum',
          'persistence',
          'desmos',
          'xion',
          'nyx',
          'gonka',
        ],
      },
    },
  ),
  ethStakingProviders: feature('Providers that stake Ethereum', () =>
    params({ listProvider: z.array(z.record(z.string(), z.unknown())) }),
  ),
  kfbEarnDrawerConfiguration: feature('How the earn app configures the asset dialog'),
  kfbEarnTransactionSuccessBanner: feature(
    'After a swap, a banner tells what the new tokens can earn',
    () => params({ promotedTokens: texts }),
  ),
  kfbEarnCtaOnMobile: feature('Earn button on mobile. Only apps and analytics learn it'),
  earnTxLifecycleMonitoring: feature('The earn app learns how its transactions end'),
  stableSavings: feature('Savings in stablecoins. Only apps and analytics learn it'),
  buySellUi: feature('One more embedded app that counts as the buy and sell app', () =>
    params({ manifestId: z.string() }),
  ),
  buySellLoader: feature(
    'Cover over a provider while it loads, shown for at least this many milliseconds',
    () => params({ durationMs: z.number() }),
  ),
  fetchAdditionalCoins: feature('Batch of further coins to swap', () =>
    params({ batch: z.number() }),
  ),
  kfbSwapDetailedView: feature('The terms of a swap provider in full'),
  kfbSwapKovaAppKycWarning: feature('The terms of a swap provider name its identity checks'),
  kfbSwapMoonpayProvider: feature('Moonpay among the swap providers'),
  kfbSwapExodusProvider: feature('Exodus among the swap providers'),
  kfbSwapKovaAppOnPortfolio: feature(
    'Swap on the portfolio page. Only apps and analytics learn it',
  ),
  kfbSwapKovaAppOnAsset: feature('Swap on the asset pages'),
  zvwSwapConsoleAbtest: feature('Test of two swap consoles. Only apps learn it', variant),
  kfbPerpsKovaApp: feature('Perpetuals'),
  kfbBorrowKovaApp: feature('Loans'),
  kfbCard: feature('Payment card. Only apps and analytics learn it'),
  zvjTransferButtonCopyVariant: feature(
    'Test of texts for the transfer button. Only apps and analytics learn it',
    variant,
  ),
  zvjWalletApiDeviceIntentSign: feature(
    'Transactions of embedded apps are signed in the newer device dialog. Only apps and analytics learn it',
    variant,
  ),
  flatCatalogue: feature('The embedded apps in one plain list'),
  zvkWebviewManifestDomainCheck: feature(
    'An embedded app stays on the domains of its manifest',
    undefined,
    { enabled: true },
  ),
  zvwDeeplinkOpenHardening: feature('Links from outside are checked before they open', undefined, {
    enabled: true,
  }),
}

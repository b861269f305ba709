import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

/** All that the wallet answers to apps that the manifest permits. */
const permissions = [
  'account.request',
  'account.receive',
  'account.getPublicKey',
  'currency.list',
  'message.sign',
  'transaction.sign',
  'transaction.signAndBroadcast',
  'transaction.signRaw',
  'transaction.broadcast',
  'bitcoin.signPsbt',
  'bitcoin.getXpub',
  'bitcoin.getAddress',
  'bitcoin.getAddresses',
  'bitcoin.getPublicKey',
  'exchange.start',
  'exchange.complete',
  'storage.get',
  'storage.set',
  'device.open',
  'device.exchange',
  'device.close',
  'custom.navigate',
  'custom.getFunds',
  'custom.getAccountIdFormats',
  'custom.syncAccount',
  'custom.dialog.info',
  'custom.dialog.confirmation',
  'custom.dialog.menu',
  'custom.getSpotPrices',
  'custom.exchange.start',
  'custom.deeplink.open',
  'custom.kovaApp.modal.open',
  'custom.kovaApp.modal.getInitialPayload',
  'custom.kovaApp.modal.close',
  'custom.logger.debug',
  'custom.logger.info',
  'custom.logger.log',
  'custom.logger.warn',
  'custom.logger.error',
  'custom.featureFlags.get',
  // of the swap
  'custom.getFee',
  'custom.getTransactionByHash',
  'custom.saveSwapToHistory',
  // of the perpetual exchange
  'custom.perps.deposit',
  'custom.perps.withdraw',
  'custom.perps.signActions',
]

type App = Pick<KovaAppManifest, 'id' | 'name'> &
  Partial<KovaAppManifest> & {
    /** Which part the stand-in page plays. */
    role: string
    about: string
  }

const maker = 'taliso'

const apps: App[] = [
  {
    id: 'wallet-api-tools',
    name: 'Wallet API tools',
    role: 'tools',
    highlight: true,
    about: 'Asks the wallet for anything that an embedded app can ask for.',
    categories: ['tools'],
  },
  {
    id: 'sandbox-older-app',
    name: 'Older app',
    role: 'older',
    about: 'Speaks with the wallet as apps did before there was the wallet API.',
    apiVersion: '^1.0.0',
    currencies: ['bitcoin'],
    permissions: [
      'listAccounts',
      'getAccount',
      'listCurrencies',
      'requestAccount',
      'receive',
      'signMessage',
      'signTransaction',
      'broadcastSignedTransaction',
    ],
  },
  {
    id: 'swap-kova-app',
    name: 'Swap',
    role: 'swap',
    author: maker,
    visibility: 'deep',
    about: 'Trades one coin for another.',
  },
  {
    id: 'swapWeb',
    name: 'Swap',
    role: 'swap',
    author: maker,
    visibility: 'deep',
    about: 'Trades one coin for another.',
  },
  {
    id: 'multibuy-v2',
    name: 'Buy and sell',
    role: 'quotes',
    author: maker,
    visibility: 'deep',
    about: 'Compares those who trade coins for money.',
  },
  {
    id: 'sandbox-broker',
    name: 'Sandbox Broker',
    role: 'buy',
    about: 'Sells coins for money, and buys them back.',
  },
  {
    id: 'earn',
    name: 'Earn',
    role: 'earn',
    author: maker,
    visibility: 'deep',
    about: 'Puts coins to work.',
  },
  {
    id: 'stakekit',
    name: 'Staking',
    role: 'stake',
    visibility: 'deep',
    about: 'Stakes coins that the wallet itself does not stake.',
  },
  {
    id: 'cl-card',
    name: 'Card',
    role: 'card',
    author: maker,
    visibility: 'deep',
    about: 'Pays in shops.',
  },
  {
    id: 'perps-kova-app',
    name: 'Perpetuals',
    role: 'perps',
    author: maker,
    visibility: 'deep',
    about: 'Trades on margin.',
  },
]

/** Pages of the card's issuer (`sandbox/services/card`). They get nothing from the wallet. */
const cardPages: App[] = [
  {
    id: 'baanx-login-url',
    name: 'Sandbox Card',
    role: '../card/authorize',
    visibility: 'deep',
    permissions: [],
    about: 'Signs in to the payment card.',
  },
  {
    id: 'baanx-hosted-url',
    name: 'Sandbox Card',
    role: '../card/pages/account',
    visibility: 'deep',
    permissions: [],
    about: 'Pages of the payment card.',
  },
]

const dapp: App = {
  id: 'sandbox-dapp',
  name: 'Sandbox Dapp',
  role: 'dapp',
  permissions: [],
  about: 'Reaches the wallet as the pages of Ethereum do.',
  currencies: ['ethereum', 'base'],
  dapp: {
    provider: 'evm',
    networks: [
      { currency: 'ethereum', chainID: 1 },
      { currency: 'base', chainID: 8453 },
    ],
    pelloApp: 'Ethereum',
  },
}

/** As a manifest service lists them. `address` is that of the pages. */
export function listManifests(address: string): KovaAppManifest[] {
  return [...apps, ...cardPages, dapp].map(({ role, about, ...app }) => ({
    url: new URL(role, `${address}/`).href,
    homepageUrl: address,
    platforms: ['desktop'],
    apiVersion: '^2.0.0',
    manifestVersion: '1',
    branch: 'stable',
    domains: [new URL(address).origin],
    categories: ['trade'],
    currencies: '*',
    visibility: 'complete',
    permissions,
    featureFlags: '*',
    content: { shortDescription: { en: about }, description: { en: about } },
    ...app,
  }))
}

/** What the form begins with. */
export const firstManifest = {
  id: '',
  name: '',
  url: '',
  homepageUrl: '',
  supportUrl: '',
  icon: '',
  private: false,
  platforms: ['desktop'],
  apiVersion: '^2.0.0',
  manifestVersion: '1',
  branch: 'debug',
  visibility: 'complete',
  domains: ['https://'],
  categories: ['tools'],
  currencies: ['*'],
  permissions: ['account.list', 'account.request', 'currency.list'],
  content: { shortDescription: { en: '' }, description: { en: '' } },
}

/** An empty optional field is left out, and "*" among the currencies means all of them. */
export function toManifest(draft: unknown): unknown {
  const { supportUrl, icon, currencies, ...others } = draft as Record<string, unknown>
  return {
    ...others,
    ...(supportUrl !== '' && { supportUrl }),
    ...(icon !== '' && { icon }),
    currencies: [currencies].flat().includes('*') ? '*' : currencies,
  }
}

export const appMethods = [
  'account.list',
  'account.request',
  'account.receive',
  'account.getPublicKey',
  'bitcoin.getAddress',
  'bitcoin.getXpub',
  'bitcoin.signPsbt',
  'currency.list',
  'transaction.sign',
  'transaction.signAndBroadcast',
  'message.sign',
  'storage.get',
  'storage.set',
  'exchange.start',
  'exchange.complete',
  'wallet.info',
]

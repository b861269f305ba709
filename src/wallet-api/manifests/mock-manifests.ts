import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

const text = { en: 'An app for trying out the wallet' }

/** The catalogue while nothing outside is asked. */
export const mockManifests: KovaAppManifest[] = [
  {
    id: 'mock-app',
    name: 'Mock app',
    url: 'https://mock-app.test',
    homepageUrl: 'https://mock-app.test',
    icon: null,
    platforms: ['ios', 'android', 'desktop'],
    apiVersion: '^2.0.0',
    manifestVersion: '1',
    branch: 'stable',
    permissions: ['account.request', 'currency.list', 'transaction.signAndBroadcast'],
    domains: ['https://mock-app.test'],
    categories: ['tools'],
    currencies: '*',
    visibility: 'complete',
    content: { shortDescription: text, description: text },
  },
]

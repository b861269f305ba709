import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

export const testManifest: KovaAppManifest = {
  id: 'test-app',
  name: 'Test app',
  url: 'https://app.test/start',
  homepageUrl: 'https://app.test',
  platforms: ['desktop'],
  apiVersion: '^2.0.0',
  manifestVersion: '1',
  branch: 'stable',
  domains: ['https://app.test'],
  categories: ['tools'],
  currencies: '*',
  visibility: 'complete',
  content: { shortDescription: { en: 'A test' }, description: { en: 'A test' } },
}

import type { SandboxService } from '../service.ts'
import page from './app-page.html?raw'
import pageScript from './app-page.js?raw'
import { listManifests } from './manifests.ts'
import stakeScript from './stake.js?raw'
import tradeScript from './trade.js?raw'
import clientScript from './wallet-client.js?raw'

const scripts: Record<string, string> = {
  '/app-page.js': pageScript,
  '/stake.js': stakeScript,
  '/trade.js': tradeScript,
  '/wallet-client.js': clientScript,
}

/**
 * The catalogue of embedded apps, and one page that plays all of them. `getAddress` tells where this
 * service is.
 */
export function createAppService(getAddress: () => string): SandboxService {
  return {
    name: 'apps',
    answer({ url }) {
      const { pathname } = new URL(url)
      if (pathname === '/manifests') return Response.json(listManifests(getAddress()))
      const script = scripts[pathname]
      const type = script ? 'text/javascript' : 'text/html'
      return new Response(script ?? page, { headers: { 'content-type': `${type}; charset=utf-8` } })
    },
  }
}

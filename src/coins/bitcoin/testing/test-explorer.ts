import { afterAll, afterEach, beforeAll, vi } from 'vitest'
import { KovaConfig } from '#core/config/kova-config.ts'
import { setNetworkConfig } from '#core/network/network.ts'
import type { Chain } from '#sandbox/families/bitcoin/chain/chain.ts'
import {
  createExplorerService,
  type ExplorerControls,
} from '#sandbox/families/bitcoin/chain/explorer-service.ts'

/** Lets the tests of a file ask the sandbox's explorer, without a server and without new tries. */
export function serveTestExplorer(findChain: (currencyId: string) => Chain): ExplorerControls {
  const { controls, answer } = createExplorerService(findChain)
  const explorer = { url: 'http://explorer.test' }
  beforeAll(() => {
    setNetworkConfig({ getCallsRetry: 0 })
    KovaConfig.setAllOverrides({ config_currency_bitcoin: { explorer } })
    vi.stubGlobal('fetch', (url: string, init: RequestInit) => answer(new Request(url, init)))
  })
  afterEach(() => {
    controls.interrupt = undefined
  })
  afterAll(() => {
    vi.unstubAllGlobals()
    KovaConfig.setAllOverrides({})
    setNetworkConfig({ getCallsRetry: 2 })
  })
  return controls
}

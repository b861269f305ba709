import { useContext } from 'react'
import { useLocation, useParams } from 'react-router'
import { readMarketHint } from '../detail/resolve-asset.ts'
import { EmbeddedSwapContext } from './embedded-swap.ts'
import { EmbeddedSwapContainer } from './embedded-swap-container.tsx'
import { useAssetSwapInitialState } from './use-asset-swap-initial-state.ts'

/** Beside the page, where there is room: swaps its asset without leaving it. */
export const AssetSwapPanel = () => useContext(EmbeddedSwapContext) && <Panel />

function Panel() {
  const { pathname, state } = useLocation()
  const { initialSwapState, webviewKey } = useAssetSwapInitialState({
    pathname,
    routeAssetId: useParams()['*'],
    marketState: readMarketHint(state),
  })
  return (
    <aside className="sticky top-0 hidden w-400 shrink-0 xl:block">
      <EmbeddedSwapContainer key={webviewKey} initialSwapState={initialSwapState} />
    </aside>
  )
}

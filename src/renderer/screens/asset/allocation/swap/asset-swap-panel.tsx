import { useContext } from 'react'
import { useLocation, useParams } from 'react-router'
import { readMarketHint } from '../../detail/resolve-asset.ts'
import { EmbeddedSwapContext } from './embedded-swap.ts'
import { EmbeddedSwapContainer } from './embedded-swap-container.tsx'
import { useAssetSwapInitialState } from './use-asset-swap-initial-state.ts'

/** Swaps the asset of the page without leaving it. */
export const AssetSwapPanel = () => useContext(EmbeddedSwapContext) && <Panel />

function Panel() {
  const { pathname, state } = useLocation()
  const { initialSwapState, webviewKey } = useAssetSwapInitialState({
    pathname,
    routeAssetId: useParams()['*'],
    marketState: readMarketHint(state),
  })
  return <EmbeddedSwapContainer key={webviewKey} initialSwapState={initialSwapState} />
}

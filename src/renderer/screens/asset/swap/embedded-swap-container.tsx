import { useContext } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { type EmbeddedSwap, EmbeddedSwapContext, type SwapInitialState } from './embedded-swap.ts'

type Props = { height?: string; initialSwapState?: SwapInitialState | undefined }

/** The swap app beside a page, ready to swap what the page shows. */
export function EmbeddedSwapContainer(props: Props) {
  const swap = useContext(EmbeddedSwapContext)
  return swap && <Container {...props} swap={swap} />
}

function Container({ height = '550px', initialSwapState, swap }: Props & { swap: EmbeddedSwap }) {
  const { t } = useTranslation()
  const { SwapWebView, SwapWebViewLoader, useSwapManifest } = swap
  const { manifest, isLoading, refresh } = useSwapManifest()
  return (
    <div className="relative w-full overflow-hidden rounded-lg" style={{ height }}>
      {manifest ? (
        <SwapWebView
          isEmbedded
          manifest={manifest}
          Loader={SwapWebViewLoader}
          initialState={initialSwapState}
        />
      ) : isLoading ? (
        <SwapWebViewLoader isLoading />
      ) : (
        <Banner
          appearance="warning"
          title={t('asset.swap.failure.title')}
          description={t('asset.swap.failure.description')}
          primaryAction={
            <ActionButton size="sm" appearance="transparent" onClick={refresh}>
              {t('common.tryAgain')}
            </ActionButton>
          }
        />
      )}
    </div>
  )
}

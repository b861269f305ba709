import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { ProviderIcon } from '#design/wallet/indicators/provider-icon.tsx'
import { WebviewLoader } from '#renderer/screens/platform/web-view/webview-loader.tsx'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { useBuySellAppIds } from './use-buy-sell-app-ids.ts'

type Props = { manifest: KovaAppManifest; isLoading: boolean; description?: string }

/** Says to which provider the user is being led. */
export function BuySellLoader({ manifest, isLoading, description }: Props) {
  const { t } = useTranslation()
  const isProvider = !useBuySellAppIds().includes(manifest.id)
  const { enabled, params } = useFeature('buySellLoader')
  const isApplicable = enabled && isProvider
  const isHeld = useIsHeld(isLoading, params?.durationMs ?? 0)
  if (!isApplicable) return <WebviewLoader isLoading={isLoading} />
  if (!isLoading && !isHeld) return null
  return (
    <div
      role="status"
      className="absolute inset-0 flex flex-col items-center justify-center gap-24 bg-base"
    >
      <div className="flex items-center gap-24">
        <span className="flex size-64 items-center justify-center rounded-md bg-black text-white">
          <TalisoLogo size={40} />
        </span>
        <span aria-hidden="true" className="flex gap-8">
          {[0, 100, 200].map(delay => (
            <span
              key={delay}
              className="size-8 animate-pulse rounded-full bg-muted-strong"
              style={{ animationDelay: `${delay}ms` }}
            />
          ))}
        </span>
        <ProviderIcon boxed name={manifest.id} size="XXL" alt={manifest.name} />
      </div>
      <p className="body-1 text-muted">
        {description ?? t('exchange.connectingTo', { provider: manifest.name })}
      </p>
    </div>
  )
}

/** True for this time from each start of a load on, also when the load ends before. */
function useIsHeld(isLoading: boolean, milliseconds: number): boolean {
  const [isHeld, setHeld] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => {
    if (!isLoading) return
    clearTimeout(timer.current)
    setHeld(true)
    timer.current = setTimeout(() => setHeld(false), milliseconds)
  }, [isLoading, milliseconds])
  useEffect(() => () => clearTimeout(timer.current), [])
  return isHeld
}

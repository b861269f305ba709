import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { WebviewLoader } from './webview-loader.tsx'

type Props = { manifest: KovaAppManifest; children: ReactNode }

export const isIssuerPage = ({ id }: KovaAppManifest) =>
  [getEnv('CARD_BAANX_LOGIN_MANIFEST_ID'), getEnv('CARD_BAANX_HOSTED_MANIFEST_ID')].includes(id)

/**
 * The card's issuer remembers who signed in on its pages, and would show the card to whoever opens them
 * next. So a page comes up once it has forgotten everybody, and forgets its user again as it is left. Only
 * the first holds after a crash; without the second, what pages have stored would stay on the disk.
 */
export function IssuerPage({ manifest, children }: Props) {
  const { isLoading, error } = useLoaded(manifest.id, () => forgetUser(manifest))
  const leave = useEffectEvent(() =>
    forgetUser(manifest).catch(error =>
      appLogger.critical(error, 'the page of the issuer still knows the user'),
    ),
  )
  useEffect(() => () => void leave(), [])
  if (error) throw error
  if (!isLoading) return children
  return (
    <div className="relative size-full">
      <WebviewLoader isLoading />
    </div>
  )
}

async function forgetUser({ id, url, domains }: KovaAppManifest): Promise<void> {
  const origins = [url, ...domains].flatMap(address =>
    /^https?:/.test(address) && !address.includes('*') && URL.canParse(address)
      ? new URL(address).origin
      : [],
  )
  await getWindowBridge().webview.forget(id, [...new Set(origins)])
}

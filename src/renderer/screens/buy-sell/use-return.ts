import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { findHandedAccounts } from '#renderer/screens/platform/catalogue/find-handed-accounts.ts'
import { listChosenAccounts } from '#renderer/screens/platform/manifests/discover.slice.ts'
import type { WebviewApi } from '#renderer/screens/platform/web-view/webview-api.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { findCardOrigin } from './card-origin.ts'
import { readReturn, rememberReturn } from './return-memory.ts'

type Player = {
  manifestId: string
  /** What the web view shows now. */
  url: string
  /** The page is one of the app that compares providers. */
  isOnOwnHost: boolean
  basePath: string
  webview: RefObject<WebviewApi | null>
}

/** Follows the user to a provider, and gives the way back. */
export function useReturn({
  manifestId: ownId,
  url,
  isOnOwnHost,
  basePath,
  webview,
}: Player): () => void {
  const navigate = useNavigate()
  const { state } = useLocation()
  const { getState } = useAppStore()
  const ownAddress = useRef<string>(undefined)

  /** The provider may use the accounts that the user has chosen for the comparison. */
  const listHandedOver = (goToURL: string) =>
    findHandedAccounts(listChosenAccounts(getState(), ownId), goToURL, goToURL).map(({ id }) => id)

  const follow = useEffectEvent((url: string) => {
    if (!isOnOwnHost || !url) return
    const handover = readHandover(url)
    if (!handover) {
      ownAddress.current = url
      return
    }
    const { appId, goToURL, ...memory } = handover
    if (!goToURL) return
    rememberReturn({ manifestId: appId, ...memory })
    const query = new URLSearchParams({ goToURL })
    void navigate(`${basePath}/${encodeURIComponent(appId)}?${query}`, {
      state: { accountIds: listHandedOver(goToURL) },
    })
  })
  useEffect(() => follow(url), [url])

  return () => {
    const { manifestId, flowName = '' } = readReturn(ownId)
    if (manifestId) {
      report(['buy', 'sell'].includes(flowName), { provider: manifestId, flow: flowName })
      void navigate(`${basePath}?referrer=isExternal`, { state: { mode: flowName } })
    } else if (ownAddress.current && webview.current) {
      const flow = new URL(ownAddress.current).searchParams.get('kovaAppFlow')
      const provider = URL.canParse(url) ? new URL(url).hostname : ''
      report(flow === 'compare_providers', { provider, flow })
      webview.current.loadURL(ownAddress.current)
    } else {
      void navigate(findCardOrigin(state) ?? basePath)
    }
  }
}

/** The app asks for another one by the query of its own address. */
function readHandover(url: string) {
  if (!URL.canParse(url)) return undefined
  const { searchParams: query } = new URL(url)
  const appId = query.get('goToManifest')
  if (!appId) return undefined
  const flowName = query.get('flowName')
  return {
    appId,
    goToURL: query.get('goToURL'),
    ...(flowName && { flowName }),
    lastScreen: query.get('lastScreen') ?? flowName ?? '',
  }
}

function report(isToQuote: boolean, properties: Record<string, unknown>) {
  const button = isToQuote ? 'back to quote' : 'back to kovaapp'
  void track('button_clicked2', { ...properties, button })
}

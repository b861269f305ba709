import { useEffect, useEffectEvent, useMemo, useReducer, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import type { WebViewEvent } from '#bridge-scripts/ipc-channels.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { hasLinkOpened } from '#renderer/shell/deep-links/opened-by-link.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { EmbeddedAppConnection } from '#wallet-api/connect-embedded-app.ts'
import { type AppInputs, mayRunAs } from '#wallet-api/manifests/app-url.ts'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { findHandedAccounts } from '../catalogue/find-handed-accounts.ts'
import { useDappAccount } from '../dapp/use-dapp-account.ts'
import { rememberChosenAccounts } from '../manifests/discover.slice.ts'
import { followApp, startedApp } from './app-state.ts'
import { createAppFrame } from './create-app-frame.ts'
import { reportLoadUrlRejected } from './domain-check-reports.ts'
import { keepFocusFrom } from './keep-focus.ts'
import { reportLoading, useLoadReports } from './load-reports.ts'
import { getStartAddress } from './start-address.ts'
import { createStyleInsertion, findStyleSheet } from './style-insertion.ts'
import { useAppConnection } from './use-app-connection.ts'
import type { WebviewApi } from './webview-api.ts'

/** Milliseconds. Clicks that were meant for what stood there before have passed by then. */
const LINK_PAUSE = 1000

type App = {
  manifest: KovaAppManifest
  inputs?: AppInputs | undefined
  openedWith?: object | undefined
  customHandlers?: WalletApiRequestHandlers | undefined
}

/** One opening of the app. The next one has a frame of its own: a process that ended does not return. */
type Opening = { id: string; url?: string | undefined }

/** Keeps an app in the element `holder`: its frame, its connection with the wallet and how it is. */
export function useAppFrame({ manifest, inputs, openedWith, customHandlers }: App) {
  const holder = useRef<HTMLDivElement>(null)
  const connection = useRef<EmbeddedAppConnection>(undefined)
  const [state, follow] = useReducer(followApp, startedApp)
  useLoadReports(manifest, state)
  const [{ id, url }, open] = useState<Opening>(() => ({ id: crypto.randomUUID() }))
  const staysOnDomains = useFeature('zvkWebviewManifestDomainCheck').enabled
  const connect = useAppConnection()
  const { account, remember } = useDappAccount(manifest)
  const accountId = account?.id
  const { dispatch, getState } = useAppStore()
  const { state: routeState } = useLocation()
  const isFromLink = useEffectEvent(() => hasLinkOpened(routeState))

  const start = useEffectEvent((end: () => void) => {
    const address = url ?? getStartAddress(manifest, inputs)
    if (!address) return
    const named = openedWith ?? routeState
    const handed = findHandedAccounts(accountsSelector(getState()), inputs, named)
    dispatch(rememberChosenAccounts(manifest.id, handed))
    const frame = createAppFrame(manifest, { id, url: address, staysOnDomains })
    if (isFromLink()) {
      frame.inert = true
      setTimeout(() => {
        frame.inert = false
      }, LINK_PAUSE)
    }
    const silenced = () => {
      follow({ type: 'stopped' })
      end()
    }
    // Before its first page can say anything.
    connection.current = connect(frame, {
      manifest,
      customHandlers,
      silenced,
      isWanted: async () => !isFromLink() || getWindowBridge().webview.isUsed(id),
      dapp: manifest.dapp && { accountId, remember },
    })
    holder.current?.append(frame)
    return frame
  })
  const getStyleSheet = useEffectEvent(() => findStyleSheet(manifest.id, inputs))

  useEffect(() => {
    const { webview } = getWindowBridge()
    const css = getStyleSheet()
    const insertStyle = css && createStyleInsertion(() => webview.insertStyle(id, css))
    let frame: HTMLIFrameElement | undefined
    let freeFocus: (() => void) | undefined

    const end = () => {
      stopListening()
      freeFocus?.()
      connection.current?.close()
      connection.current = undefined
      frame?.remove()
    }
    const stopListening = webview.onEvent(({ webViewId, event }) => {
      if (webViewId !== id) return
      follow(event)
      if (insertStyle) insertStyle(event)
      if (isEnd(event)) end()
    })
    follow({ type: 'opened' })
    frame = start(end)
    if (frame) freeFocus = keepFocusFrom(frame)
    else follow({ type: 'failed', url: '' })
    return end
  }, [id])

  useEffect(() => connection.current?.setCustomHandlers(customHandlers ?? {}), [customHandlers])

  useEffect(() => connection.current?.selectAccount(accountId), [accountId])

  const hasEnded = state.end !== undefined
  const hasPage = state.url !== '' && !hasEnded
  const api = useMemo(
    (): WebviewApi => ({
      reload() {
        reportLoading(manifest, 'platformReload')
        if (hasPage) void getWindowBridge().webview.reload(id)
        // A page that could not be reached may be there by now; one that fell over would do so again.
        else open({ id: crypto.randomUUID() })
      },
      loadURL(address) {
        if (!mayRunAs(manifest, address)) reportLoadUrlRejected(manifest.id, address)
        else if (hasEnded) open({ id: crypto.randomUUID(), url: address })
        else void getWindowBridge().webview.load(id, address)
      },
      openDevTools: () => void getWindowBridge().webview.openDevTools(id),
    }),
    [id, manifest, hasEnded, hasPage],
  )
  return { id, holder, state, api }
}

const isEnd = ({ type }: WebViewEvent) => ['failed', 'crashed', 'stopped'].includes(type)

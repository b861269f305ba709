import { type ReactNode, useMemo } from 'react'
import { isModularDialogOpenSelector } from '#renderer/screens/asset-picker/dialog/modular-dialog.slice.ts'
import { MarketEntryPoint } from '#renderer/screens/asset-picker/opening/market-entry-point.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { type FlowOpeners, FlowOpenersContext } from '#renderer/shell/deep-links/flow-openers.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { modalsSelector } from '#renderer/shell/store/modals.slice.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { sendFlowSelector } from '../send-flow.slice.ts'
import { useOpenSendFlow } from './use-open-send-flow.ts'

const location = { location: MarketEntryPoint.ADD_ACCOUNT }

/** With it, links from outside may ask to send, receive and delegate. The user still confirms all. */
export function FlowOpenersProvider({ children }: { children?: ReactNode }) {
  const { getState } = useAppStore()
  const { openSend } = useOpenSendFlow()
  const { openAddAccountFlow, openAssetFlow } = useOpenAssetFlow(location, 'deeplink')
  const openers = useMemo((): FlowOpeners => {
    const unlessInDialog =
      <Arguments extends unknown[]>(open: (...values: Arguments) => void) =>
      (...values: Arguments) => {
        if (!isInDialog(getState())) open(...values)
      }
    return {
      openAddAccountFlow: unlessInDialog((currency, onAccount) =>
        openAddAccountFlow(currency, (...chosen) => {
          setDrawer()
          onAccount(...chosen)
        }),
      ),
      openAssetFlow: unlessInDialog(() => openAssetFlow()),
      openSendFlow: unlessInDialog(({ amount, ...request }) =>
        openSend({ ...request, coins: amount }),
      ),
    }
  }, [getState, openAddAccountFlow, openAssetFlow, openSend])
  return <FlowOpenersContext value={openers}>{children}</FlowOpenersContext>
}

/**
 * Any web page can open a link. Its recipient must not take the place of the one whom the user pays, nor
 * cover what an embedded app asks them to sign: both look much the same.
 */
function isInDialog(state: RendererState): boolean {
  return (
    sendFlowSelector(state).isOpen ||
    isModularDialogOpenSelector(state) ||
    Object.values(modalsSelector(state)).some(modal => modal?.isOpened)
  )
}

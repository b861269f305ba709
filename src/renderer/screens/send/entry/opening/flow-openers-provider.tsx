import { type ReactNode, useMemo } from 'react'
import { MarketEntryPoint } from '#renderer/screens/asset-picker/opening/market-entry-point.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { type FlowOpeners, FlowOpenersContext } from '#renderer/shell/deep-links/flow-openers.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { useOpenSendFlow } from './use-open-send-flow.ts'

const location = { location: MarketEntryPoint.ADD_ACCOUNT }

/** With it, links from outside may ask to send, receive and delegate. The user still confirms all. */
export function FlowOpenersProvider({ children }: { children?: ReactNode }) {
  const { openSend } = useOpenSendFlow()
  const { openAddAccountFlow, openAssetFlow } = useOpenAssetFlow(location, 'deeplink')
  const openers = useMemo(
    (): FlowOpeners => ({
      openAddAccountFlow: (currency, onAccount) =>
        openAddAccountFlow(currency, (...chosen) => {
          setDrawer()
          onAccount(...chosen)
        }),
      openAssetFlow: () => openAssetFlow(),
      openSendFlow: ({ amount, ...request }) => openSend({ ...request, coins: amount }),
    }),
    [openAddAccountFlow, openAssetFlow, openSend],
  )
  return <FlowOpenersContext value={openers}>{children}</FlowOpenersContext>
}

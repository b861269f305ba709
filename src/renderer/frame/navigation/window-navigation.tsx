import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { WhenIdle } from '#renderer/shell/loading/when-idle.tsx'
import { useUsbTroubleshootingRoute } from './use-usb-troubleshooting-route.ts'

/** Until it is there, the main process keeps the links. */
const DeepLinks = lazyPart(() => import('./deep-links.tsx'))

/** Leads to pages that the user did not choose in the wallet. Mounted once, also while it is locked. */
export function WindowNavigation() {
  useUsbTroubleshootingRoute()
  return (
    <WhenIdle>
      <DeepLinks />
    </WhenIdle>
  )
}

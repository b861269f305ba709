import { FlowOpenersProvider } from '#renderer/screens/send/entry/opening/flow-openers-provider.tsx'
import { useDeeplinkOpenListener } from '#renderer/shell/deep-links/use-deeplink-open-listener.ts'

/** Follows the links that the system hands to the wallet. */
export default function DeepLinks() {
  return (
    <FlowOpenersProvider>
      <Listener />
    </FlowOpenersProvider>
  )
}

function Listener() {
  useDeeplinkOpenListener()
  return null
}

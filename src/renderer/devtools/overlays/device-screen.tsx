import { useEnv } from '#core/env/use-env.ts'
import { DeviceScreenPanel } from '#renderer/devtools/device-screen/device-screen-panel.tsx'

/** While the wallet's devices come from the mock device server, their screen is always at hand. */
export const Overlay = () =>
  useEnv('MOCK_SERVER_TRANSPORT') && <DeviceScreenPanel floating defaultCollapsed />

import { getEnv } from '#core/env/env.ts'
import type { Tool } from '#renderer/dev/tool.ts'
import { DeviceScreenPanel } from '#renderer/devtools/device-screen/device-screen-panel.tsx'

export const tool: Tool = {
  label: 'Device screen',
  category: 'Device',
  desc: 'The screen of a simulated device. Click on it, or press its buttons.',
  Panel: () =>
    getEnv('MOCK_SERVER_URL') ? (
      <DeviceScreenPanel />
    ) : (
      <p>The variable MOCK_SERVER_URL names no mock device server.</p>
    ),
}

import { createRoot } from 'react-dom/client'
import { setEnvValue } from '#core/env/env.ts'
import { getDeviceManagementKit } from '#device/kit/shared-kit.ts'
import { registerEmulatorTransport } from '#device/transports/emulator-transport.ts'
import type { WebHid } from '#device/transports/web-hid.ts'
import { WebHidTransport } from '#device/transports/web-hid-transport.ts'
import { FirstPage } from './first-page/first-page.tsx'
import '#design/styles.css'

const { bootstrap } = window.zvk
for (const [name, value] of Object.entries(bootstrap.env)) setEnvValue(name, value)

const kit = getDeviceManagementKit()
// The desktop shell puts it there: the page's types know no WebHID.
const { hid } = navigator as Navigator & { hid?: WebHid }
if (hid) kit.addTransport(new WebHidTransport(hid))
registerEmulatorTransport(kit)

const root = document.getElementById('root')
if (root) createRoot(root).render(<FirstPage />)

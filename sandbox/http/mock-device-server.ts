import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import { unverifiedScreens } from '#core/device-models/unverified-hardware.ts'
import { type DeviceScreen, setUpChoice } from '#device/transports/emulator-protocol.ts'
import type { SandboxDevice } from '../device/device.ts'
import { failure, jsonService, type SandboxService } from '../service.ts'

const DEVICE_ID = 'sandbox'

/** The sandbox's device once more, as the mock device server offers it: with a picture to click on. */
export function createMockDeviceServer(device: SandboxDevice): SandboxService {
  const describe = () => {
    const { model, firmware, plugged } = device.screen()
    return { id: DEVICE_ID, device_type: model, firmware_version: firmware, plugged }
  }
  const press = (place: number) => {
    const { buttons } = device.screen().shown
    const button = buttons.at(place)
    if (button?.action === 'continue') device.continue(setUpChoice.parse(button.choice ?? {}))
    else if (button) device[button.action]()
    return {}
  }
  return jsonService('mock-device', {
    'POST /auth': () => ({ token: 'sandbox' }),
    'GET /devices': () => (device.screen().plugged ? [describe()] : []),
    'GET /devices/:id': describe,
    'GET /devices/:id/screenshot': () => {
      const screen = device.screen()
      if (!screen.plugged) return failure(409, 'no screen')
      return new Response(draw(screen), { headers: { 'content-type': 'image/svg+xml' } })
    },
    'POST /devices/:id/touch': (_query, body) => {
      const { y, action } = body as { y: number; action: string }
      const screen = device.screen()
      const place = placesOf(screen).findIndex(top => y >= top && y < top + rowHeight(screen))
      return action === 'release' || place < 0 ? {} : press(place)
    },
    'POST /devices/:id/button': (_query, body) => {
      const { button, action } = body as { button: string; action: string }
      return action === 'release' ? {} : press(button === 'left' ? 0 : -1)
    },
    'POST /devices/:id/apdu': async (_query, body) => {
      const { apdu } = body as { apdu: string }
      return { response: bytesToHex(await device.exchange(hexToBytes(apdu))) }
    },
  })
}

const sizeOf = ({ model }: DeviceScreen) =>
  isCustomLockScreenSupported(model) ? unverifiedScreens[model] : { width: 128, height: 64 }

const rowHeight = (screen: DeviceScreen) => sizeOf(screen).height / 8

/** From the top to each button. They stand below each other, the last one at the lower edge. */
const placesOf = (screen: DeviceScreen) =>
  screen.shown.buttons.map(
    (_button, index, { length }) => sizeOf(screen).height - (length - index) * rowHeight(screen),
  )

function draw(screen: DeviceScreen): string {
  const { width, height } = sizeOf(screen)
  const { title, lines, buttons } = screen.shown
  const hasButtonsOnScreen = height > 64
  const size = height / (hasButtonsOnScreen ? 24 : 7)
  const write = (text: string, y: number) =>
    `<text x="${width / 2}" y="${y}" font-size="${size}" text-anchor="middle">${toXml(text)}</text>`
  const places = placesOf(screen)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" font-family="sans-serif" fill="#fff">
  <rect width="${width}" height="${height}" fill="#000"/>
  ${[title, ...lines].map((line, index) => write(line, size * 1.4 * (index + 1))).join('')}
  ${hasButtonsOnScreen ? buttons.map(({ label }, index) => write(`[ ${label} ]`, (places[index] ?? 0) + rowHeight(screen) / 2)).join('') : ''}
</svg>`
}

const toXml = (text: string) =>
  text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`)

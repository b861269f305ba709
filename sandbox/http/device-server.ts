import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { delay } from '#core/async/retry.ts'
import { toError } from '#core/errors/typed-error.ts'
import { readPictureSize, unpackPicture } from '#device/firmware/picture-container.ts'
import {
  apduRequest,
  type DeviceScreen,
  deviceConfiguration,
  emulatorActions,
  emulatorRoutes,
  setUpChoice,
  UNPLUGGED_STATUS,
} from '#device/transports/emulator-protocol.ts'
import { type SandboxDevice, UnpluggedError } from '../device/device.ts'
import page from './device-page.html?raw'

/** Takes the link that a phone would scan. */
type Phone = (link: string) => Promise<Response>

/** The device behind the routes of the emulator protocol, and a page with its screen and buttons. */
export function serveDevice(device: SandboxDevice, phone?: Phone) {
  return async (request: Request): Promise<Response> => {
    const { pathname } = new URL(request.url)
    if (pathname === '/')
      return new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } })
    if (pathname === emulatorRoutes.device) return Response.json(device.describe())
    if (pathname === emulatorRoutes.control) return Response.json(device.screen())
    if (pathname === emulatorRoutes.picture) return sendPicture(device)
    if (request.method !== 'POST') return refusal(404, `no ${pathname} here`)

    if (phone && pathname === '/phone') return phone(await request.text())
    const body: unknown = await request.json().catch(() => undefined)
    if (pathname === emulatorRoutes.apdu) return exchange(device, body)
    if (pathname === emulatorRoutes.watch) return sendNextScreen(device, body, request.signal)
    return control(device, pathname.slice(emulatorRoutes.control.length + 1), body)
  }
}

async function exchange(device: SandboxDevice, body: unknown): Promise<Response> {
  const parsed = apduRequest.safeParse(body)
  if (!parsed.success) return refusal(400, parsed.error.message)
  const { apdu, connection = device.describe().connection } = parsed.data
  if (connection !== device.describe().connection)
    return refusal(UNPLUGGED_STATUS, 'The device has been away since')
  try {
    const response = await device.exchange(hexToBytes(apdu))
    return Response.json({ response: bytesToHex(response) })
  } catch (error) {
    if (error instanceof UnpluggedError) return refusal(UNPLUGGED_STATUS, error.message)
    throw error
  }
}

const LOOK_INTERVAL = 50
/** Long enough for the next request to come. */
const LEAVING_MILLISECONDS = 1000

async function sendNextScreen(device: SandboxDevice, seen: unknown, signal: AbortSignal) {
  const leave = device.watch()
  let screen: DeviceScreen
  do {
    await delay(LOOK_INTERVAL)
    screen = device.screen()
  } while (!signal.aborted && JSON.stringify(screen) === JSON.stringify(seen))
  setTimeout(leave, LEAVING_MILLISECONDS).unref()
  return Response.json(screen)
}

async function sendPicture(device: SandboxDevice): Promise<Response> {
  const picture = device.picture()
  if (!picture) return refusal(404, 'no picture')
  return Response.json({ ...readPictureSize(picture), pixels: await unpackPicture(picture) })
}

function control(device: SandboxDevice, name: string, body: unknown): Response {
  try {
    const action = emulatorActions.find(candidate => candidate === name)
    if (action === 'continue') device.continue(setUpChoice.parse(body ?? {}))
    else if (action) device[action]()
    else if (name === 'configure') device.configure(deviceConfiguration.parse(body))
    else return refusal(404, `no control "${name}"`)
    return Response.json(device.screen())
  } catch (error) {
    return refusal(409, toError(error).message)
  }
}

function refusal(status: number, error: string): Response {
  return Response.json({ error }, { status })
}

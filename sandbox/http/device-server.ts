import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { toError } from '#core/errors/typed-error.ts'
import {
  apduRequest,
  deviceConfiguration,
  emulatorActions,
  emulatorRoutes,
  UNPLUGGED_STATUS,
} from '#device/transports/emulator-protocol.ts'
import { type SandboxDevice, UnpluggedError } from '../device/device.ts'

/** The device behind the routes of the emulator protocol. */
export function serveDevice(device: SandboxDevice) {
  return async (request: Request): Promise<Response> => {
    const { pathname } = new URL(request.url)
    if (pathname === emulatorRoutes.device) return Response.json(device.describe())
    if (pathname === emulatorRoutes.control) return Response.json(device.screen())
    if (request.method !== 'POST') return refusal(404, `no ${pathname} here`)

    const body: unknown = await request.json().catch(() => undefined)
    if (pathname === emulatorRoutes.apdu) return exchange(device, body)
    return control(device, pathname.slice(emulatorRoutes.control.length + 1), body)
  }
}

async function exchange(device: SandboxDevice, body: unknown): Promise<Response> {
  const parsed = apduRequest.safeParse(body)
  if (!parsed.success) return refusal(400, parsed.error.message)
  try {
    const response = await device.exchange(hexToBytes(parsed.data.apdu))
    return Response.json({ response: bytesToHex(response) })
  } catch (error) {
    if (error instanceof UnpluggedError) return refusal(UNPLUGGED_STATUS, error.message)
    throw error
  }
}

function control(device: SandboxDevice, name: string, body: unknown): Response {
  try {
    const action = emulatorActions.find(candidate => candidate === name)
    if (action) device[action]()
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

import { bytesToHex } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { defineError } from '#core/errors/typed-error.ts'

/** `status` is the one of HTTP: 409 when the server has no screen for the device. */
export const MockDeviceServerError = defineError<{ status: number }>('MockDeviceServerError')

const deviceRecord = z.looseObject({
  id: z.string(),
  device_type: z.string(),
  firmware_version: z.string().optional(),
})
export type MockDeviceRecord = z.infer<typeof deviceRecord>

export type MockDevicePress = 'press' | 'release' | 'press-and-release'

/**
 * Speaks to the development server that simulates devices. The paths below "/devices" are not
 * verified against such a server.
 */
export class MockDeviceServerClient {
  private readonly address: string
  private readonly token: string

  constructor(address: string, { token }: { token: string }) {
    this.address = address
    this.token = token
  }

  async listDevices(): Promise<MockDeviceRecord[]> {
    return z.array(deviceRecord).parse(await this.json('GET', '/devices'))
  }

  async getDevice(deviceId: string): Promise<MockDeviceRecord> {
    return deviceRecord.parse(await this.json('GET', devicePath(deviceId)))
  }

  async getScreenshot(deviceId: string): Promise<Blob> {
    return (await this.request('GET', devicePath(deviceId, 'screenshot'))).blob()
  }

  async pressButton(deviceId: string, button: string, action: MockDevicePress): Promise<void> {
    await this.request('POST', devicePath(deviceId, 'button'), { button, action })
  }

  /** In pixels of the screenshot. */
  async touch(deviceId: string, x: number, y: number, action: MockDevicePress): Promise<void> {
    await this.request('POST', devicePath(deviceId, 'touch'), { x, y, action })
  }

  /** The answer as hexadecimal text, with the status word at its end. */
  async sendApdu(deviceId: string, apdu: Uint8Array): Promise<{ response: string }> {
    const answer = await this.json('POST', devicePath(deviceId, 'apdu'), { apdu: bytesToHex(apdu) })
    return z.object({ response: z.string() }).parse(answer)
  }

  /** The recovery phrase of the simulated devices. */
  async storeSeed(seed: string): Promise<void> {
    await this.request('PUT', '/sessions/current/seed', { seed })
  }

  async importSession(session: unknown): Promise<void> {
    await this.request('POST', '/import', session)
  }

  private async json(method: string, path: string, body?: unknown): Promise<unknown> {
    return (await this.request(method, path, body)).json()
  }

  private request(method: string, path: string, body?: unknown): Promise<Response> {
    const authorization = `Bearer ${this.token}`
    return askMockServer(this.address + path, { method, body, headers: { authorization } })
  }
}

const SIGN_IN_TIMEOUT = 4000

export async function signInToMockServer(address: string): Promise<MockDeviceServerClient> {
  const signal = AbortSignal.timeout(SIGN_IN_TIMEOUT)
  const response = await askMockServer(`${address}/auth`, { method: 'POST', signal })
  const { token } = z.object({ token: z.string() }).parse(await response.json())
  return new MockDeviceServerClient(address, { token })
}

function devicePath(deviceId: string, action?: string): string {
  const device = `/devices/${encodeURIComponent(deviceId)}`
  return action ? `${device}/${action}` : device
}

type MockServerRequest = {
  method: string
  body?: unknown
  headers?: Record<string, string>
  signal?: AbortSignal
}

async function askMockServer(url: string, request: MockServerRequest): Promise<Response> {
  const response = await fetch(url, {
    ...request,
    headers: { ...request.headers, 'content-type': 'application/json' },
    body: request.body === undefined ? undefined : JSON.stringify(request.body),
  })
  if (response.ok) return response
  const { status } = response
  throw new MockDeviceServerError(`The mock device server answered ${status}`, { status })
}

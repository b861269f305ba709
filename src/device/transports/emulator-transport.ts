import { bytesToHex } from '@noble/hashes/utils.js'
import type { z } from 'zod'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { readHex } from '#core/encoding/hex.ts'
import { getEnv } from '#core/env/env.ts'
import { apduReply, type apduRequest, emulatedDevice, emulatorRoutes } from './emulator-protocol.ts'
import { type DeviceServer, PolledTransport } from './polled-transport.ts'
import { type Transport, TransportId } from './transport.ts'

/** Adds the emulator's device when the environment names the emulator's port. */
export function registerEmulatorTransport(kit: { addTransport(transport: Transport): void }): void {
  const port = getEnv('IMITRA_API_PORT')
  if (port) kit.addTransport(createEmulatorTransport(`http://127.0.0.1:${port}`))
}

export function createEmulatorTransport(address: string): Transport {
  return new PolledTransport(TransportId.emulator, emulator(address))
}

const ID_PREFIX = 'emulator-'

function emulator(address: string): DeviceServer {
  return {
    async listDevices() {
      const { model, plugged, connection } = await ask(emulatedDevice, emulatorRoutes.device)
      if (!plugged) return []
      const { productName } = getDeviceModel(model)
      return [{ id: ID_PREFIX + connection, modelId: model, name: productName }]
    },
    async exchange(deviceId, apdu) {
      const connection = Number(deviceId.slice(ID_PREFIX.length))
      const body: z.input<typeof apduRequest> = { apdu: bytesToHex(apdu), connection }
      const { response } = await ask(apduReply, emulatorRoutes.apdu, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify(body),
      })
      return readHex(response) ?? new Uint8Array()
    },
  }

  async function ask<Shape extends z.ZodType>(shape: Shape, route: string, request?: RequestInit) {
    const response = await fetch(address + route, request)
    if (!response.ok) throw new Error(`The emulator answered ${response.status}`)
    return shape.parse(await response.json())
  }
}

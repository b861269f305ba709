import { getDeviceModel, isDeviceModelId } from '#core/device-models/device-model.ts'
import { readHex } from '#core/encoding/hex.ts'
import { getEnv, isEnvDefault, setEnv } from '#core/env/env.ts'
import { type MockDeviceServerClient, signInToMockServer } from './mock-server-client.ts'
import { PolledTransport } from './polled-transport.ts'
import { type Transport, TransportId } from './transport.ts'

let signedIn: MockDeviceServerClient | undefined

/** For the tools that show the devices' screens. Nothing where no such server is set. */
export async function openMockServer(): Promise<MockDeviceServerClient | undefined> {
  const address = getEnv('MOCK_SERVER_URL')
  if (address) signedIn ??= await signInToMockServer(address)
  return signedIn
}

type TransportHost = { addTransport(transport: Transport): void }

/** At start: adds the devices of the mock device server when a developer has switched it on. */
export async function bootstrapMockServerTransport(
  kit: TransportHost,
  seed?: string,
): Promise<MockDeviceServerClient | undefined> {
  const address = getEnv('MOCK_SERVER_URL')
  if (!isSwitchedOn()) {
    if (address && getEnv('BASE_SOCKET_URL') === socketAddress(address))
      setEnv('BASE_SOCKET_URL', '')
    return undefined
  }
  try {
    const client = await signInToMockServer(address)
    if (seed) await client.storeSeed(seed)
    const session = getEnv('MOCK_SERVER_SESSION')
    if (session) await client.importSession(JSON.parse(session))
    // A manager's channel of its own stays: the server answers only for devices of its own.
    if (!getEnv('BASE_SOCKET_URL')) setEnv('BASE_SOCKET_URL', socketAddress(address))
    kit.addTransport(mockDeviceServerTransport(client))
    signedIn = client
    return client
  } catch (error) {
    console.warn('Failed to bootstrap mock server transport', error)
    return undefined
  }
}

export function mockDeviceServerTransport(client: MockDeviceServerClient): Transport {
  return new PolledTransport(TransportId.mockServer, {
    async listDevices() {
      return (await client.listDevices()).flatMap(({ id, device_type: modelId }) =>
        isDeviceModelId(modelId)
          ? [{ id, modelId, name: getDeviceModel(modelId).productName }]
          : [],
      )
    },
    async exchange(deviceId, apdu) {
      const { response } = await client.sendApdu(deviceId, apdu)
      return readHex(response) ?? new Uint8Array()
    },
  })
}

const SWITCH = 'MOCK_SERVER_TRANSPORT'

/** The developer's switch survives a reload in local storage; a set variable holds over it. */
function isSwitchedOn(): boolean {
  if (isEnvDefault(SWITCH)) setEnv(SWITCH, localStorage.getItem(SWITCH) === '1')
  return getEnv(SWITCH)
}

function socketAddress(address: string): string {
  return address.replace(/^http/, 'ws')
}

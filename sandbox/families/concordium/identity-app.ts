import { SignClient } from '@walletconnect/sign-client'
import { failure, jsonService } from '../../service.ts'
import { addressOfCredential, makeCredential } from './credentials.ts'

type CreateAccount = { message: { publicKey: string; reason: string } }

/**
 * The app on the user's phone that holds his identity. It takes the wallet's link as a phone takes a QR
 * code, and says yes to everything. In tests, its first account is one for somebody else's key.
 */
export function createIdentityApp() {
  let relayUrl = ''
  let count = 0
  let phone: ReturnType<typeof start> | undefined
  let leaving: Promise<void> | undefined

  async function start() {
    const client = await SignClient.init({
      projectId: 'sandbox',
      relayUrl,
      customStoragePrefix: `identity-app ${relayUrl}`,
      storageOptions: { database: ':memory:' },
      telemetryEnabled: false,
      logger: 'silent',
      metadata: { name: 'Identity', description: '', url: 'https://identity.example', icons: [] },
    })
    // A second after its start it would take again what is not done yet, and end a session twice.
    client.core.relayer.messages.getWithoutAck = () => ({})
    client.on('session_proposal', async ({ id, params }) => {
      const { ccd } = { ...params.requiredNamespaces, ...params.optionalNamespaces }
      const { chains = [], methods = [], events = [] } = ccd ?? {}
      const accounts = chains.map(chain => `${chain}:identity`)
      await client.approve({ id, namespaces: { ccd: { chains, methods, events, accounts } } })
    })
    client.on('session_request', async ({ id, topic, params }) => {
      const { message }: CreateAccount = params.request.params
      const result = createAccount(message.publicKey)
      await client.respond({ topic, response: { id, jsonrpc: '2.0', result } })
    })
    client.on('session_delete', async () => {
      // The wallet has gone. What the phone itself still says at its end would never be answered.
      await Promise.allSettled([leaving])
      await client.core.relayer.transportClose()
    })
    return client
  }

  function createAccount(publicKey: string) {
    const isForeign = count++ === 0
    const credential = makeCredential(isForeign ? 'f0'.repeat(32) : publicKey, `account ${count}`)
    return {
      status: 'success',
      message: {
        accountAddress: addressOfCredential(credential),
        serializedCredentialDeploymentTransaction: {
          expiry: Math.floor(Date.now() / 1000) + 900,
          unsignedCdiStr: JSON.stringify(credential),
          randomness: {},
        },
      },
    }
  }

  async function pair(uri: string): Promise<void> {
    phone ??= start()
    await (await phone).pair({ uri })
  }

  /** The user ends the connection on his phone. */
  async function leave(): Promise<void> {
    const client = await phone
    const reason = { code: 6000, message: 'The user has left' }
    for (const { topic } of client?.session.getAll() ?? []) {
      await client?.disconnect({ topic, reason })
    }
  }

  return {
    pair,
    leave(): Promise<void> {
      leaving = leave()
      return leaving
    },
    useRelay(url: string): void {
      relayUrl = url
      phone = undefined
    },
    service: jsonService('identity', {
      /** For those who try the wallet by hand, on the device's page. */
      'GET /pair': async ({ uri = '' }) => {
        if (!uri.startsWith('wc:')) return failure(400, 'No app on this phone knows such a link')
        count ||= 1
        await pair(uri)
        return { paired: true }
      },
    }),
  }
}

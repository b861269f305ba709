import { PROPOSAL_EXPIRY_MESSAGE, SignClient } from '@walletconnect/sign-client'
import { getEnv } from '#core/env/env.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'
import type { ConcordiumConfig } from '../config.ts'
import { ConcordiumIdentityAppError } from '../errors.ts'

// The user's identity lives in an app on his phone. WalletConnect carries what both have to say, sealed.
// Of its library, 2.21.8 is the last version with a free licence.

const NAMESPACE = 'ccd'
const METHOD = 'create_account'

const CONCORDIUM_CHAIN_IDS: Record<ConcordiumConfig['networkType'], string> = {
  mainnet: 'ccd:9dd9ca4d19e9393877d2c44b70f89acb',
  testnet: 'ccd:4221332d34e1694168c2a0c0b3fd0f27',
}

/** In seconds: the user may have to prove who he is before. */
const ANSWER_TIME = 7 * 24 * 3600

type Client = Awaited<ReturnType<typeof SignClient.init>>
let client: Promise<Client> | undefined

/** One for the whole page; a failure is forgotten. */
function getClient(): Promise<Client> {
  client ??= createClient().catch(error => {
    client = undefined
    log('concordium-onboarding', 'Failed to initialize WalletConnect client', toError(error))
    throw error
  })
  return client
}

async function createClient(): Promise<Client> {
  const projectId = getEnv('WALLETCONNECT_PROJECT_ID')
  if (!projectId) throw new ServiceNotConfigured('no project is configured for WalletConnect')
  const relayUrl = getEnv('WALLETCONNECT_RELAY_URL')
  const created = await SignClient.init({
    projectId,
    relayUrl,
    // The library keeps one connection for each of these.
    customStoragePrefix: relayUrl,
    metadata: { name: 'Wallet', description: 'Desktop wallet', url: 'https://wallet', icons: [] },
    // Its keys are worth nothing once the dialog is closed.
    storage: createMemoryStorage(),
    telemetryEnabled: false,
    logger: 'silent',
  })
  // It would open a page of somebody else, to prove where this one comes from. This one has no address.
  created.core.verify.register = async () => ''
  hearNoSecondEnd(created)
  return created
}

/** The sessions that the wallet itself has ended. */
const ended = new Set<string>()

/**
 * When the library is told to end a session that is over already, it throws where nobody can catch it, or
 * waits for ever and takes nothing else.
 */
function hearNoSecondEnd({ core }: Client): void {
  const { messages, subscriber } = core.relayer
  // A second after its start it takes again what is not done yet, as if it were left from the last time.
  messages.getWithoutAck = () => ({})
  // The user may end it on his phone at the same moment.
  const { isKnownTopic } = subscriber
  subscriber.isKnownTopic = async topic => !ended.has(topic) && isKnownTopic(topic)
}

function createMemoryStorage() {
  const entries = new Map<string, unknown>()
  return {
    getKeys: async () => [...entries.keys()],
    getEntries: async <Value>() => [...entries] as [string, Value][],
    getItem: async <Value>(key: string) => entries.get(key) as Value | undefined,
    setItem: async (key: string, value: unknown) => void entries.set(key, value),
    removeItem: async (key: string) => void entries.delete(key),
  }
}

type Answer =
  | { status: 'success'; message: unknown }
  | { status: 'error'; message: { code: number; details?: string } }

export type IdentityAppSession = {
  /** The user may have left it on his phone. */
  isOpen(): boolean
  /** What the app proposes; nobody has checked it yet. */
  requestAccount(publicKey: string): Promise<unknown>
}

export type Pairing = {
  /** The identity app takes it from a QR code, or as a link. */
  uri: string
  /** Settles once the user has said yes there. */
  approval(): Promise<IdentityAppSession>
}

export async function pairIdentityApp(
  networkType: ConcordiumConfig['networkType'],
): Promise<Pairing> {
  const client = await getClient()
  const chainId = CONCORDIUM_CHAIN_IDS[networkType]
  const { uri, approval } = await client
    .connect({
      // Nothing can be required any more.
      optionalNamespaces: { [NAMESPACE]: { methods: [METHOD], chains: [chainId], events: [] } },
    })
    .catch(error => {
      // So far only the relay was asked.
      throw new NetworkDown(toError(error).message, {}, { cause: error })
    })
  if (!uri) throw new Error('WalletConnect gives no link')
  return {
    uri,
    async approval() {
      const { topic } = await approval().catch(explainRefusal)
      return {
        isOpen: () => client.session.keys.includes(topic),
        async requestAccount(publicKey) {
          const message = { publicKey, reason: 'create_new_account' }
          const request = { method: METHOD, params: { message } }
          const answer = await client
            .request<Answer>({ topic, chainId, request, expiry: ANSWER_TIME })
            .catch(explainRefusal)
          if (answer.status === 'success') return answer.message
          const { code, details } = answer.message
          throw new ConcordiumIdentityAppError(details, { code })
        },
      }
    },
  }
}

/** After five minutes nobody can take a link any more. */
export const isLinkOver = (error: unknown): boolean =>
  isErrorNamed(error, 'ConcordiumIdentityAppError') && error.message === PROPOSAL_EXPIRY_MESSAGE

/** Refusals come as plain objects. */
function explainRefusal(refusal: { code?: number; message?: string }): never {
  const { code = 0, message } = refusal
  throw new ConcordiumIdentityAppError(message, { code }, { cause: refusal })
}

/** Forgets the identity app. Never fails. */
export async function leaveIdentityApp(): Promise<void> {
  try {
    const left = await client
    if (!left) return
    const reason = { code: 6000, message: 'User disconnected all sessions' }
    for (const topic of left.session.keys) ended.add(topic)
    await Promise.all(left.session.getAll().map(({ topic }) => left.disconnect({ topic, reason })))
    await left.core.relayer.transportClose()
  } catch (error) {
    log('concordium-onboarding', 'Failed to disconnect all Wallet Connect sessions', toError(error))
  }
}

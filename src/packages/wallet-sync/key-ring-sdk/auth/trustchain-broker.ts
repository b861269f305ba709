import { defineError } from '#core/errors/typed-error.ts'
import type { TrustchainStore } from '../store/trustchain.slice.ts'
import { readChallengeFor, signChallengeAsMember } from './challenge-response.ts'
import {
  type AuthChallenge,
  type ChallengeResponse,
  challengeSchema,
  trustchainApi,
} from './trustchain-api.ts'

export const BrokerInvalidChallenge = defineError('BrokerInvalidChallenge')
export const BrokerMissingCredentials = defineError<{ brokerId: string }>(
  'BrokerMissingCredentials',
)

export type BrokerRequest = {
  challenge: unknown
  clientId: string
  redirectUri: string
  codeVerifier: string
}

/** Logs in to other services with the key by which the key ring knows this installation. */
export class TrustchainBroker {
  readonly brokerId = 'qkrp'
  private readonly loadTrustchainStore: () => Promise<TrustchainStore>

  constructor(loadTrustchainStore: () => Promise<TrustchainStore>) {
    this.loadTrustchainStore = loadTrustchainStore
  }

  async authenticate(request: BrokerRequest): Promise<string> {
    const { clientId, redirectUri, codeVerifier } = request
    const challenge = this.checkChallenge(request.challenge)
    const response = this.signChallenge(challenge, await this.loadTrustchainStore())
    const api = trustchainApi(`https://${challenge.json.host}`)
    const code = await api.oidcPostChallengeResponse(response)
    const grant = await api.oidcExchangeAuthCode(code, clientId, redirectUri, codeVerifier)
    return api.oidcExchangeToken(grant, clientId)
  }

  /** The answer goes to the host in the text, so it must be the host that is signed. */
  checkChallenge(challenge: unknown): AuthChallenge {
    try {
      const parsed = challengeSchema.parse(challenge)
      const { host } = parsed.json
      readChallengeFor(host, parsed)
      if (new URL(`https://${host}`).host !== host) throw new Error(`"${host}" is no host`)
      return parsed
    } catch (cause) {
      throw new BrokerInvalidChallenge(undefined, {}, { cause })
    }
  }

  signChallenge(
    challenge: AuthChallenge,
    { memberCredentials, trustchain }: TrustchainStore,
  ): ChallengeResponse {
    if (!memberCredentials) {
      throw new BrokerMissingCredentials(undefined, { brokerId: this.brokerId })
    }
    const { host } = challenge.json
    return signChallengeAsMember(host, challenge, memberCredentials, trustchain?.rootId)
  }
}

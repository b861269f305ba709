import { hexToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { type NetworkRequest, network } from '#core/network/network.ts'
import type { PubKeyCredentialJSON } from '#packages/wallet-sync/key-ring-protocol/pub-key-credential.ts'
import { ServicePath } from './service-format.ts'

const hex = z.string().regex(/^([0-9a-f]{2})+$/i)

/** `json` goes back unchanged; `tlv` holds what is signed. */
export const challengeSchema = z.object({
  json: z.looseObject({ host: z.string().min(1) }),
  tlv: hex,
})
export type AuthChallenge = z.infer<typeof challengeSchema>

const jwtSchema = z.object({
  accessToken: z.string(),
  /** By root id, then by application path. */
  permissions: z.record(z.string(), z.record(z.string(), z.unknown())),
})
export type JWT = z.infer<typeof jwtSchema>

export type ChallengeResponse = {
  challenge: AuthChallenge['json']
  /** All texts are hexadecimal. */
  signature: { credential: PubKeyCredentialJSON; signature: string; attestation?: string }
}

const trustchainsSchema = z.record(z.string(), z.record(z.string(), z.unknown()))
const streamsSchema = z.record(z.string(), hex)
const answerWith = <Name extends string>(name: Name) =>
  z.object({ [name]: z.string() } as { [Key in Name]: z.ZodString })

/** Milliseconds. A request that gets no answer holds up the sync, so each has an end. */
export const SYNC_REQUEST_TIMEOUT = 30_000

export type TrustchainApi = ReturnType<typeof trustchainApi>

export function trustchainApi(baseUrl: string) {
  type Call = Omit<NetworkRequest, 'url'> & { jwt?: JWT }
  const call = async (path: string, { jwt, ...request }: Call = {}): Promise<unknown> => {
    const headers = jwt && { Authorization: `Bearer ${jwt.accessToken}` }
    const url = `${baseUrl}${path}`
    const { data } = await network({ ...request, url, headers, timeout: SYNC_REQUEST_TIMEOUT })
    return data
  }
  const streamsOf = (rootId: string) => `${ServicePath.trustchain}/${encodeURIComponent(rootId)}`
  const post = (path: string, data: unknown, jwt?: JWT) => call(path, { method: 'POST', data, jwt })

  return {
    /** As it stands in login challenges. */
    get host() {
      return new URL(baseUrl).host
    },

    getAuthenticationChallenge: async () =>
      challengeSchema.parse(await call(ServicePath.challenge)),
    postChallengeResponse: async (response: ChallengeResponse) =>
      jwtSchema.parse(await post(ServicePath.authenticate, response)),
    refreshAuth: async (jwt: JWT) => jwtSchema.parse(await call(ServicePath.refresh, { jwt })),

    getTrustchains: async (jwt: JWT) =>
      trustchainsSchema.parse(await call(ServicePath.trustchains, { jwt })),
    /** The encoded streams by path. */
    async getTrustchain(jwt: JWT, rootId: string): Promise<Record<string, Uint8Array>> {
      const streams = streamsSchema.parse(await call(streamsOf(rootId), { jwt }))
      return Object.fromEntries(
        Object.entries(streams).map(([path, hex]) => [path, hexToBytes(hex)]),
      )
    },
    async postSeed(jwt: JWT, stream: string): Promise<void> {
      await post(ServicePath.seed, { stream }, jwt)
    },
    async postDerivation(jwt: JWT, rootId: string, stream: string): Promise<void> {
      await post(`${streamsOf(rootId)}/derivation`, { stream }, jwt)
    },
    async putCommands(jwt: JWT, rootId: string, data: { path: string; blocks: string[] }) {
      await call(`${streamsOf(rootId)}/commands`, { method: 'PUT', data, jwt })
    },
    async deleteTrustchain(jwt: JWT, rootId: string): Promise<void> {
      await call(streamsOf(rootId), { method: 'DELETE', jwt })
    },

    async oidcPostChallengeResponse(response: ChallengeResponse): Promise<string> {
      return answerWith('code').parse(await post(ServicePath.oidcChallenge, response)).code
    },
    async oidcExchangeAuthCode(
      code: string,
      clientId: string,
      redirectUri: string,
      codeVerifier: string,
    ): Promise<string> {
      const request = {
        code,
        client_id: clientId,
        redirect_uri: redirectUri,
        code_verifier: codeVerifier,
      }
      return answerWith('grant').parse(await post(ServicePath.oidcCode, request)).grant
    },
    async oidcExchangeToken(grant: string, clientId: string): Promise<string> {
      const request = { grant, client_id: clientId }
      return answerWith('token').parse(await post(ServicePath.oidcToken, request)).token
    },
  }
}

import { sha256 } from '@noble/hashes/sha2.js'
import { base64urlnopad } from '@scure/base'
import { getEnv } from '#core/env/env.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { CardTokens } from './card-protocol.ts'
import { requestTokens } from './card-requests.ts'

export const CardLoginRefused = defineError('CardLoginRefused')

/** One attempt to sign in on a page of the issuer: OAuth 2.0 with a code, secured by PKCE. */
export type CardLogin = {
  /** For the query of the sign-in page. */
  inputs: Record<string, string>
  /** Whether the page has come to its end. */
  isDone(address: string): boolean
  /** Takes the address with which it ended. */
  finish(address: string): Promise<CardTokens>
}

export function startCardLogin(): CardLogin {
  const redirectUri = getEnv('CARD_OAUTH_REDIRECT_URI')
  const [verifier, state] = [makeSecret(), makeSecret()]
  return {
    inputs: {
      response_type: 'code',
      client_id: getEnv('CARD_BAANX_CLIENT_KEY'),
      redirect_uri: redirectUri,
      state,
      code_challenge: challengeOf(verifier),
      code_challenge_method: 'S256',
    },
    isDone: address => URL.canParse(address) && placeOf(address) === placeOf(redirectUri),
    async finish(address) {
      const query = new URL(address).searchParams
      const code = query.get('code')
      // Another state belongs to an attempt that somebody else has begun.
      if (!code || query.get('state') !== state)
        throw new CardLoginRefused(query.get('error') ?? 'the answer belongs to no sign-in')
      return requestTokens({
        grant_type: 'authorization_code',
        code,
        code_verifier: verifier,
        redirect_uri: redirectUri,
      })
    },
  }
}

function placeOf(address: string): string {
  const { origin, pathname } = new URL(address)
  return origin + pathname
}

const makeSecret = () => base64urlnopad.encode(crypto.getRandomValues(new Uint8Array(32)))

export const challengeOf = (verifier: string) =>
  base64urlnopad.encode(sha256(new TextEncoder().encode(verifier)))

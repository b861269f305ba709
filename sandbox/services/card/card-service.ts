import { createHash, randomUUID } from 'node:crypto'
import {
  makeSampleCard,
  makeSampleUser,
  sampleCardPicture,
  sampleCashback,
} from '#packages/pay/card-api/samples/sample-card.ts'
import { listSampleTransactions } from '#packages/pay/card-api/samples/sample-transactions.ts'
import {
  listInternalWallets,
  listLinkedWallets,
  readPriorities,
} from '#packages/pay/card-api/samples/sample-wallets.ts'
import { failure, type JsonRoutes, jsonService, type SandboxService } from '../../service.ts'
import { writeHostedPage, writeSignInPage } from './card-pages.ts'

/** Fewer than there are, so that lists have a second page. */
const PAGE_SIZE = 5

/** Where the card can be topped up. No network would take the addresses of the samples. */
const DEPOSIT_ADDRESSES: Record<string, string> = {
  usdc: '0xC65ce537002E7DC915B622E0316F07419c23Fb7e',
  btc: 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4',
  sol: 'GrJB3pX9gE515h7XjY9Xg4LTvRvv7VJ1oUXStKJwvVwf',
}

const openForDeposits = (wallet: { currency: string }) => ({
  ...wallet,
  address: DEPOSIT_ADDRESSES[wallet.currency],
})

export type CardIssuer = {
  service: SandboxService
  state: {
    isVerified: boolean
    hasCard: boolean
    isFunded: boolean
    status: string
    /** Paths that fail with status 500, such as "/v1/card/status". */
    failing: Set<string>
  }
  /** From now on, each access token needs a renewal. */
  expireTokens(): void
  /** The refresh tokens that were used. */
  renewals: string[]
}

/**
 * Issues a payment card: sign-in with OAuth 2.0 and PKCE, and what the card's screens ask for. Each
 * code and each refresh token works once, and a spent one ends the session. `getAddress` tells where this
 * service is.
 */
export function createCardIssuer(getAddress: () => string): CardIssuer {
  const state = {
    isVerified: true,
    hasCard: true,
    isFunded: true,
    status: 'ACTIVE',
    failing: new Set<string>(),
  }
  const codes = new Map<string, string>()
  const accessTokens = new Set<string>()
  const refreshTokens = new Set<string>()
  const pictures = new Set<string>()
  const renewals: string[] = []
  let priorities: ReturnType<typeof readPriorities>

  function grantTokens() {
    const [access_token, refresh_token] = [randomUUID(), randomUUID()]
    accessTokens.add(access_token)
    refreshTokens.add(refresh_token)
    return { access_token, refresh_token, expires_in: 3600, token_type: 'Bearer' }
  }

  function endSession(): void {
    accessTokens.clear()
    refreshTokens.clear()
  }

  const signIn: JsonRoutes = {
    '/authorize': (query, _body, { headers }) => {
      // Who has signed in here before is let through at once.
      if (headers.get('cookie')?.includes('card-user=')) return leaveSignIn(query)
      return writeSignInPage(query)
    },
    '/signed-in': query => {
      const answer = leaveSignIn(query)
      answer.headers.set('Set-Cookie', 'card-user=mock; Path=/; Max-Age=86400')
      return answer
    },
    '/done': () => new Response('You can go back to the wallet.'),
    'POST /v1/auth/oauth/token': (_query, body) => {
      const grant = body as Record<string, string>
      if (grant.grant_type === 'refresh_token') {
        const spent = grant.refresh_token ?? ''
        renewals.push(spent)
        if (refreshTokens.delete(spent)) return grantTokens()
        endSession()
        return failure(400, 'invalid_grant')
      }
      const challenge = codes.get(grant.code ?? '')
      if (!challenge) endSession()
      codes.delete(grant.code ?? '')
      const proof = createHash('sha256')
        .update(grant.code_verifier ?? '')
        .digest('base64url')
      return proof === challenge ? grantTokens() : failure(400, 'invalid_grant')
    },
  }

  function leaveSignIn({ redirect_uri = '', state = '', code_challenge = '' }): Response {
    const code = randomUUID()
    codes.set(code, code_challenge)
    const query = new URLSearchParams({ code, state })
    return new Response(null, { status: 302, headers: { Location: `${redirect_uri}?${query}` } })
  }

  const card: JsonRoutes = {
    'POST /v1/auth/logout': () => endSession(),
    '/v1/user': () => makeSampleUser(state.isVerified),
    '/v1/card/status': () =>
      state.hasCard
        ? { ...makeSampleCard(), status: state.status }
        : failure(404, 'No card ordered'),
    'POST /v1/card/freeze': () => {
      state.status = 'FROZEN'
      return { success: true }
    },
    'POST /v1/card/unfreeze': () => {
      state.status = 'ACTIVE'
      return { success: true }
    },
    '/v1/card/transactions': ({ page }) => {
      const start = PAGE_SIZE * Number(page ?? 0)
      return listSampleTransactions().slice(start, start + PAGE_SIZE)
    },
    'POST /v1/card/details/token': () => {
      const token = randomUUID()
      pictures.add(token)
      return { token, imageUrl: `${getAddress()}/picture?token=${token}` }
    },
    '/v1/wallet/internal': () => listInternalWallets(state.isFunded).map(openForDeposits),
    '/v1/wallet/internal/card_linked': () => listLinkedWallets(priorities).map(openForDeposits),
    'PUT /v1/wallet/internal/card_linked/priority': (_query, body) => {
      const { wallets } = body as { wallets: { addressId: string; priority: number }[] }
      const read = readPriorities(wallets)
      priorities = read ?? priorities
      return { success: read !== undefined }
    },
    '/v1/card/cashback': () => sampleCashback,
  }
  const guarded = Object.entries(card).map(([path, route]): [string, JsonRoutes[string]] => [
    path,
    (query, body, request) => {
      const token = request.headers.get('authorization')?.replace('Bearer ', '') ?? ''
      if (!accessTokens.has(token)) return failure(401, 'the access token is not valid')
      if (state.failing.has(new URL(request.url).pathname)) return failure(500, 'out of order')
      return route(query, body, request) ?? {}
    },
  ])

  return {
    state,
    renewals,
    expireTokens: () => accessTokens.clear(),
    service: jsonService('card', {
      ...signIn,
      ...Object.fromEntries(guarded),
      '/picture': ({ token = '' }) =>
        // Without "no-store": the wallet itself has to keep it off the disk.
        pictures.delete(token)
          ? new Response(sampleCardPicture, { headers: { 'Content-Type': 'image/svg+xml' } })
          : failure(404, 'the picture was seen'),
      '/pages/:name': ({ name = '' }) => writeHostedPage(name),
    }),
  }
}

import type { Dispatch } from '@reduxjs/toolkit'
import { isHttpError } from '#core/network/network-errors.ts'
import type { CardTokens } from './card-protocol.ts'
import { requestTokens } from './card-requests.ts'
import {
  type CardSession,
  type CardSessionRoot,
  endCardSession,
  renewCardSession,
  selectCardSession,
} from './card-session.slice.ts'

type Store = { getState(): unknown; dispatch: Dispatch }

export type Renewal =
  | { type: 'refreshed'; tokens: CardTokens }
  | { type: 'session-ended' }
  /** Somebody else has signed in, or the user has signed out. */
  | { type: 'session-replaced' }

const running = new WeakMap<CardTokens, Promise<Renewal>>()

/**
 * New tokens after a request with those of `asked` was refused. A refresh token works once, so all
 * requests that wait share one renewal. It fails without a network, and the session then stays.
 */
export async function refreshCardSession(store: Store, asked: CardSession): Promise<Renewal> {
  const { tokens, generation } = selectCardSession(store.getState() as CardSessionRoot)
  if (generation !== asked.generation) return { type: 'session-replaced' }
  if (!tokens) return { type: 'session-ended' }
  if (tokens !== asked.tokens) return { type: 'refreshed', tokens }
  const renewal = running.get(tokens) ?? renew(store, { tokens, generation })
  running.set(tokens, renewal)
  try {
    return await renewal
  } catch (error) {
    running.delete(tokens)
    throw error
  }
}

async function renew(
  { getState, dispatch }: Store,
  { tokens, generation }: { tokens: CardTokens; generation: number },
): Promise<Renewal> {
  const isReplaced = () =>
    selectCardSession(getState() as CardSessionRoot).generation !== generation
  try {
    const renewed = await requestTokens({
      grant_type: 'refresh_token',
      refresh_token: tokens.refreshToken,
    })
    if (isReplaced()) return { type: 'session-replaced' }
    dispatch(renewCardSession(renewed))
    return { type: 'refreshed', tokens: renewed }
  } catch (error) {
    if (isReplaced()) return { type: 'session-replaced' }
    if (!isRefusal(error)) throw error
    dispatch(endCardSession('lost'))
    return { type: 'session-ended' }
  }
}

function isRefusal(error: unknown): boolean {
  const status = isHttpError(error) ? (error.status ?? 0) : 0
  return status >= 400 && status < 500 && status !== 408 && status !== 429
}

import { SETTLED_SWAP_STATUSES } from '#core/model/swap-history.ts'
import type { SwapStatusAnswer } from '../types/swap-status.ts'

/** What a screen shows that waits for a swap and may lead on by itself. */
export type SwapStatusPollingState = {
  phase: 'polling_hidden' | 'polling_visible' | 'settled_visible'
  latestStatus?: SwapStatusAnswer
  /** The swap was settled before anything was shown. */
  shouldAutoRedirect: boolean
}

export type SwapStatusPollingEvent =
  { type: 'POLL_SUCCEEDED'; status: SwapStatusAnswer } | { type: 'SOFT_DEADLINE_REACHED' }

const isSettled = (answer: SwapStatusAnswer | undefined) =>
  answer !== undefined && SETTLED_SWAP_STATUSES.includes(answer.status)

export function initSwapStatusPollingState(
  latestStatus?: SwapStatusAnswer,
): SwapStatusPollingState {
  if (!latestStatus) return { phase: 'polling_hidden', shouldAutoRedirect: false }
  const phase = isSettled(latestStatus) ? 'settled_visible' : 'polling_visible'
  return { phase, latestStatus, shouldAutoRedirect: false }
}

export function swapStatusPollingReducer(
  state: SwapStatusPollingState,
  event: SwapStatusPollingEvent,
): SwapStatusPollingState {
  const isHidden = state.phase === 'polling_hidden'
  switch (event.type) {
    case 'POLL_SUCCEEDED': {
      const next = { ...state, latestStatus: event.status }
      if (state.phase === 'settled_visible' || !isSettled(event.status)) return next
      if (isHidden) return { ...next, shouldAutoRedirect: true }
      return { ...next, phase: 'settled_visible', shouldAutoRedirect: false }
    }
    case 'SOFT_DEADLINE_REACHED':
      if (!isHidden) return state
      return {
        ...state,
        phase: isSettled(state.latestStatus) ? 'settled_visible' : 'polling_visible',
        shouldAutoRedirect: false,
      }
    default:
      throw new Error(`Unsupported swap transaction status event: ${JSON.stringify(event)}`)
  }
}

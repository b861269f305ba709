import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { log } from '#core/log/log.ts'
import {
  notifyTransactionObservers,
  type TransactionEvent,
  TransactionStage,
  toAbandonedSignEvent,
  toFailedSignEvent,
} from '#core/observability/transaction-events.ts'

type Attempt = {
  event: TransactionEvent | undefined
  wasPromptShown: boolean
  isSettled: boolean
}

export type SignAttemptObservability = ReturnType<typeof observeSignAttempts>

/** Reports attempts to sign that come to nothing, each one at most once. */
export function useSignAttemptObservability(
  buildEvent: () => TransactionEvent,
): SignAttemptObservability {
  const latestBuilder = useRef(buildEvent)
  useLayoutEffect(() => {
    latestBuilder.current = buildEvent
  })
  const [attempts] = useState(() => observeSignAttempts(() => latestBuilder.current()))
  useEffect(() => attempts.abandonAttempt, [attempts])
  return attempts
}

function observeSignAttempts(buildEvent: () => TransactionEvent) {
  let attempt: Attempt | undefined

  function takeEvent(): TransactionEvent | undefined {
    if (!attempt || attempt.isSettled) return undefined
    attempt.isSettled = true
    return attempt.event
  }

  return {
    /** An earlier attempt that is still open gives way without a report. */
    beginAttempt(): void {
      attempt = { event: tryToBuild(buildEvent), wasPromptShown: false, isSettled: false }
    },
    resetAttempt(): void {
      attempt = undefined
    },
    notePromptShown(): void {
      if (attempt) attempt.wasPromptShown = true
    },
    noteSettled(): void {
      if (attempt) attempt.isSettled = true
    },
    isSettled: (): boolean => attempt?.isSettled ?? false,

    /** The user left. */
    abandonAttempt(): void {
      const event = takeEvent()
      if (!event) return
      const operationalOnly = !attempt?.wasPromptShown
      notifyTransactionObservers(toAbandonedSignEvent(event, { operationalOnly }))
    },
    /** The device, its app or the connection went away. */
    failInterruptedAttempt(error: unknown): void {
      const event = takeEvent()
      if (!event) return
      const failed = toFailedSignEvent(event, { stage: TransactionStage.Sign, error })
      notifyTransactionObservers({ ...failed, operationalOnly: true })
    },
  }
}

/** A report must not keep the user from signing. */
function tryToBuild(buildEvent: () => TransactionEvent): TransactionEvent | undefined {
  try {
    return buildEvent()
  } catch (error) {
    const errorName = error instanceof Error ? error.name : 'Unknown'
    log('tx-observability', 'Failed to build sign event', { errorName })
    return undefined
  }
}

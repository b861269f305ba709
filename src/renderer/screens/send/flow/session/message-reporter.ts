import { track } from '#core/analytics/track.ts'
import type { SendFlowStep } from '../steps.ts'
import type { MessageRequest } from './flow-session.ts'
import { buildSendMessageEventProperties } from './send-analytics-properties.ts'

/** Milliseconds that a message must stay: what flashes by while the user types says nothing. */
const DELAY = 500

export type MessageReporter = ReturnType<typeof createMessageReporter>

/** Reports each message once for every step. */
export function createMessageReporter(flowSessionId: string) {
  const reported = new Set<string>()
  const pending = new Map<
    SendFlowStep,
    { request: MessageRequest; timer: ReturnType<typeof setTimeout> }
  >()
  let hasEnded = false

  function trackMessage(request: MessageRequest): void {
    const key = `${request.step}:${request.message.messageId}`
    if (hasEnded || reported.has(key)) return
    reported.add(key)
    void track('error_displayed', buildSendMessageEventProperties(flowSessionId, request))
  }

  function clearPendingMessage(step: SendFlowStep): void {
    clearTimeout(pending.get(step)?.timer)
    pending.delete(step)
  }

  function flushMessage(step: SendFlowStep): void {
    const request = pending.get(step)?.request
    clearPendingMessage(step)
    if (request) trackMessage(request)
  }

  return {
    trackMessage,
    clearPendingMessage,
    flushMessage,
    scheduleMessage(request: MessageRequest): void {
      clearPendingMessage(request.step)
      if (hasEnded) return
      const timer = setTimeout(() => flushMessage(request.step), DELAY)
      pending.set(request.step, { request, timer })
    },
    flushAll: () => [...pending.keys()].forEach(flushMessage),
    start(): void {
      hasEnded = false
    },
    endSession(): void {
      ;[...pending.keys()].forEach(clearPendingMessage)
      hasEnded = true
    },
  }
}

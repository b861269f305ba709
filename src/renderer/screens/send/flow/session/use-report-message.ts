import { useEffect, useEffectEvent } from 'react'
import type { SendFlowStep } from '../steps.ts'
import { type MessageRequest, useFlowSession } from './flow-session.ts'

type Report = {
  step: SendFlowStep
  /** The message that the step shows now, if any. */
  request: MessageRequest | null | undefined
  /** Tells one message from another; by default its content does. */
  debounceKey?: string | undefined
  /** The step is still working out what to show. */
  isTransient?: boolean | undefined
  immediate?: boolean | undefined
}

/** Tells analytics of a message once it has stayed on the screen, or once the focus moves on. */
export function useReportMessage({
  step,
  request,
  debounceKey,
  isTransient = false,
  immediate = false,
}: Report): void {
  const { trackMessage, scheduleMessage, clearPendingMessage } = useFlowSession()
  const identity = request && (debounceKey ?? JSON.stringify([request.message, request.metadata]))

  const report = useEffectEvent(() => {
    if (!request) return
    if (immediate) trackMessage(request)
    else scheduleMessage(request)
  })

  useEffect(() => {
    if (identity == null || isTransient) return clearPendingMessage(step)
    report()
    if (!immediate) return () => clearPendingMessage(step)
  }, [step, identity, isTransient, immediate, clearPendingMessage])
}

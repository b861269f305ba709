import { type ReactNode, useLayoutEffect, useMemo, useState } from 'react'
import { type FlowSession, FlowSessionContext } from './flow-session.ts'
import { createMessageReporter } from './message-reporter.ts'

type Facts = Pick<
  FlowSession,
  'inputMethod' | 'resultType' | 'recipientType' | 'savedContactDuringFlow' | 'isSyncPutOff'
>

const initialFacts: Facts = {
  inputMethod: 'manual',
  resultType: null,
  recipientType: null,
  savedContactDuringFlow: false,
  isSyncPutOff: false,
}

/** Lasts as long as the dialog is open. */
export function SendFlowSessionProvider({ children }: { children?: ReactNode }) {
  const [flowSessionId] = useState(() => crypto.randomUUID())
  const [reporter] = useState(() => createMessageReporter(flowSessionId))
  const [facts, setFacts] = useState(initialFacts)

  // Open before the effects of the steps, which report what they show first.
  useLayoutEffect(() => {
    reporter.start()
    document.addEventListener('focusout', reporter.flushAll)
    return () => {
      document.removeEventListener('focusout', reporter.flushAll)
      reporter.endSession()
    }
  }, [reporter])

  const actions = useMemo(() => {
    const change = (changes: Partial<Facts>) => setFacts(latest => ({ ...latest, ...changes }))
    const { trackMessage, scheduleMessage, flushMessage, clearPendingMessage, endSession } =
      reporter
    return {
      trackMessage,
      scheduleMessage,
      flushMessage,
      clearPendingMessage,
      endSession,
      setInputMethod: (inputMethod: string) => change({ inputMethod }),
      setRecipientResolution: (resultType: string | null, recipientType: string | null) =>
        change({ resultType, recipientType }),
      markContactSaved: () => change({ savedContactDuringFlow: true }),
      putOffSync: () => change({ isSyncPutOff: true }),
    }
  }, [reporter])

  const session = useMemo(
    () => ({ flowSessionId, ...facts, ...actions }),
    [flowSessionId, facts, actions],
  )
  return <FlowSessionContext value={session}>{children}</FlowSessionContext>
}

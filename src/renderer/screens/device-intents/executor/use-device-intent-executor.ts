import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { BehaviorSubject } from 'rxjs'
import {
  executeIntents,
  type IntentPhase,
  type IntentTask,
} from '#device/intents/execute-intent.ts'
import type { DeviceIntentExecutorRequest, ViewedIntent } from './executor-request.ts'

type Request = Omit<DeviceIntentExecutorRequest, 'enabled'>

export type DeviceIntentExecutorPhase = IntentPhase & {
  intent: ViewedIntent
  /** The one that the intent came with. */
  request: Request
  onClose(): void
}

/** Runs the request's intent, and each new one after it. Nothing once the run was closed. */
export function useDeviceIntentExecutor(request: Request): DeviceIntentExecutorPhase | undefined {
  const { intent, cancelIntentRequestId } = request
  const [phase, setPhase] = useState<IntentPhase & { intent: ViewedIntent }>()
  const [tasks] = useState(
    () => new BehaviorSubject<IntentTask<ViewedIntent> | undefined>(undefined),
  )
  // An intent that gives way to the next one still reports to its own caller.
  const [requests] = useState(() => new Map<string, Request>())
  useLayoutEffect(() => {
    requests.set(intent.uuid, request)
  })

  useEffect(() => {
    let lastPhase = ''
    const run = executeIntents(tasks).subscribe(next => {
      setPhase(next)
      if (!next) return
      const caller = requests.get(next.intent.uuid)
      const isNew = lastPhase !== next.phase
      lastPhase = next.phase
      if (isNew) caller?.onExecutorStateChanged?.({ type: next.phase })
      if (next.phase === 'intentExecution' && 'jobState' in next)
        caller?.onIntentJobStateChanged?.(next.jobState)
    })
    return () => run.unsubscribe()
  }, [tasks, requests])

  // Before the browser draws the next intent with the last one's phase.
  useLayoutEffect(() => {
    const { uuid } = intent
    if (tasks.value?.intent.uuid === uuid) return
    tasks.next({
      intent,
      onOutcome(outcome) {
        const caller = requests.get(uuid)
        if (outcome.type === 'success') caller?.onIntentJobComplete?.(outcome.result)
        else caller?.onIntentJobError?.(outcome.error)
      },
    })
  }, [tasks, requests, intent])

  const lastCancellation = useRef(cancelIntentRequestId)
  useEffect(() => {
    if (lastCancellation.current === cancelIntentRequestId) return
    lastCancellation.current = cancelIntentRequestId
    if (cancelIntentRequestId !== undefined) tasks.next(undefined)
  }, [tasks, cancelIntentRequestId])

  if (!phase) return undefined
  const { uuid } = phase.intent
  return {
    ...phase,
    request: uuid === intent.uuid ? request : (requests.get(uuid) ?? request),
    onClose() {
      // The job's last word comes first.
      tasks.next(undefined)
      requests.get(intent.uuid)?.onUserCancel?.()
    },
  }
}

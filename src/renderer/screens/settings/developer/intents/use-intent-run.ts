import { useState } from 'react'
import type { DeviceIntentExecutorRequest } from '#renderer/screens/device-intents/executor/executor-request.ts'
import { playgroundConnectionParams } from './playground-phases.ts'

type Results = { executor?: string; jobState?: unknown; isCompleted?: boolean; error?: unknown }
type Task = Pick<
  DeviceIntentExecutorRequest,
  'intent' | 'deviceInitializationInput' | 'initializerConfig' | 'intentComponentExtraProps'
>

/** One run of an intent after the other. What it brought stays until the next one starts. */
export function useIntentRun(onComplete?: () => void) {
  const [task, setTask] = useState<Task>()
  const [results, setResults] = useState<Results>({})
  const note = (changes: Results) => setResults(known => ({ ...known, ...changes }))

  function stop() {
    setTask(undefined)
    setResults(({ executor: _, ...others }) => others)
  }

  const request: DeviceIntentExecutorRequest | undefined = task && {
    ...task,
    enabled: true,
    sourceFlow: 'debug',
    deviceConnectionParams: playgroundConnectionParams,
    onExecutorStateChanged: ({ type }) => note({ executor: type }),
    onIntentJobStateChanged: jobState => note({ jobState }),
    onIntentJobComplete: () => {
      note({ isCompleted: true })
      onComplete?.()
    },
    onIntentJobError: error => note({ error }),
    onUserCancel: stop,
  }
  return {
    request,
    results,
    stop,
    clear: () => setResults({}),
    start(task: Task) {
      setResults({})
      setTask(task)
    },
    isRunning: task !== undefined,
  }
}

export type IntentRun = ReturnType<typeof useIntentRun>

import { useEffect, useEffectEvent, useState } from 'react'
import type { Observable } from 'rxjs'

/**
 * The state that a job has reached. Nothing runs without a job. Of an earlier one nothing remains, not
 * even for one drawing: a screen would take its result for the new one's.
 */
export function useJobState<Job extends object, State>(
  job: Job | null,
  run: (job: Job) => Observable<State>,
  initial: State,
): State {
  const [latest, setLatest] = useState<{ job: Job; state: State }>()
  const start = useEffectEvent(run)
  useEffect(() => {
    if (!job) return
    const running = start(job).subscribe(state => setLatest({ job, state }))
    return () => running.unsubscribe()
  }, [job])
  return latest && latest.job === job ? latest.state : initial
}

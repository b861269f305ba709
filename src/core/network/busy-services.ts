import { delay } from '#core/async/retry.ts'
import { isBusy } from './network-errors.ts'
import { getPause, nameService } from './service-pauses.ts'

/** Milliseconds, where the service names no time. */
const SHORTEST_WAIT = 1000
/** Milliseconds over which questions come back. At once, they would be too many again. */
const SPREAD = 2000
/** Milliseconds in which the service answers nobody. Who counts by the minute asks for one. */
const LONGEST_SILENCE = 60_000 + SPREAD
/** Milliseconds while it answers others: then it is only a matter of time. */
const LONGEST_QUEUE = 5 * 60_000
/** Milliseconds of either while a screen waits, which has to say why nothing happens. */
const LONGEST_ON_SCREEN = 30_000 + SPREAD

/** How many questions each service has answered. */
const answers = new Map<string, number>()

/** How many screens wait for something. */
let waitingScreens = 0
/** How often a screen has begun to wait while no other did. */
let screenWaits = 0

/** Services let everybody ask only so much in a while. A question that was too much is asked again. */
export async function waitWhileBusy<Answer>(
  url: string,
  ask: () => Promise<Answer>,
  signal?: AbortSignal,
): Promise<Answer> {
  const service = nameService(url)
  const countAnswers = () => answers.get(service) ?? 0
  let answered = countAnswers()
  let silence = 0
  let queued = 0
  let waitsBefore = screenWaits
  for (;;) {
    try {
      const answer = await ask()
      answers.set(service, countAnswers() + 1)
      return answer
    } catch (error) {
      if (!isBusy(error)) throw error
      if (countAnswers() > answered) silence = 0
      answered = countAnswers()
      // What has queued for minutes need not fail for a screen that has only come.
      if (screenWaits > waitsBefore) silence = queued = 0
      waitsBefore = screenWaits
      const shortest = getPause(url) || error.retryAfter || SHORTEST_WAIT
      const wait = shortest + SPREAD * Math.random()
      silence += wait
      queued += wait
      const isTooLong =
        waitingScreens > 0
          ? queued > LONGEST_ON_SCREEN
          : silence > LONGEST_SILENCE || queued > LONGEST_QUEUE
      if (isTooLong) throw error
      await delay(wait, signal)
    }
  }
}

/**
 * For what a screen waits for, until `unsubscribe`. Many ask one question together, which does not tell who
 * they are: so none has the long wait meanwhile.
 */
export function startScreenWait(): { unsubscribe(): void } {
  if (waitingScreens++ === 0) screenWaits++
  return { unsubscribe: () => void waitingScreens-- }
}

export async function waitOnScreen<Answer>(job: () => Promise<Answer>): Promise<Answer> {
  const wait = startScreenWait()
  try {
    return await job()
  } finally {
    wait.unsubscribe()
  }
}

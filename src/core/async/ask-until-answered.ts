import { defer, type Observable, type ObservableInput, retry, tap, timer } from 'rxjs'

/** Milliseconds. */
const FIRST_PAUSE = 2000
const LONGEST_PAUSE = 30_000

/** Tells each failure, and asks again after 2, 4, 8 … seconds, and then twice a minute. */
export const askUntilAnswered = <Answer>(
  ask: () => ObservableInput<Answer>,
  onFailure: (thrown: unknown) => void,
): Observable<Answer> =>
  defer(ask).pipe(
    tap({ error: onFailure }),
    retry({
      delay: (_error, count) => timer(Math.min(FIRST_PAUSE * 2 ** (count - 1), LONGEST_PAUSE)),
    }),
  )

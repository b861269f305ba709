import { defer, type Observable, type ObservableInput, retry, tap, timer } from 'rxjs'

const FIRST_PAUSE = 2000

/** Tells each failure, and asks again after 2, 4, 8 … seconds. */
export const askUntilAnswered = <Answer>(
  ask: () => ObservableInput<Answer>,
  onFailure: (thrown: unknown) => void,
): Observable<Answer> =>
  defer(ask).pipe(
    tap({ error: onFailure }),
    retry({ delay: (_error, count) => timer(FIRST_PAUSE * 2 ** (count - 1)) }),
  )

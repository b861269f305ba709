import { randomUUID } from 'node:crypto'
import type { ZcashBridge, ZcashSyncObserver } from '#bridge-scripts/window-bridge.ts'
import type { ZcashAnswer, ZcashOperation, ZcashRequest } from '#bridge-scripts/zcash-messages.ts'
import { zcashRequestTypes } from '#bridge-scripts/zcash-messages.ts'
import { serveZcash } from '#bridge-scripts/zcash-process.ts'

/** For tests: a library as the page gets it, through the messages of the utility process. */
export function lendLibrary(load: () => Promise<object>): ZcashBridge {
  const answers = new Map<string, (answer: ZcashAnswer) => void>()
  let receive: (request: ZcashRequest) => void = () => {}
  serveZcash(
    {
      // They travel as JSON.
      post: answer => answers.get(answer.requestId)?.(JSON.parse(JSON.stringify(answer))),
      onRequest: listener => {
        receive = listener
      },
    },
    load,
  )
  const send = (
    operation: ZcashOperation,
    args: unknown[],
    onAnswer: (answer: ZcashAnswer) => void,
  ) => {
    const requestId = randomUUID()
    answers.set(requestId, onAnswer)
    receive({ type: zcashRequestTypes[operation], requestId, args })
    return requestId
  }
  const call =
    (operation: ZcashOperation) =>
    (...args: unknown[]) =>
      new Promise((resolve, reject) => {
        send(operation, args, answer =>
          'message' in answer ? reject(new Error(answer.message)) : resolve(answer.result),
        )
      })
  const operations = Object.keys(zcashRequestTypes) as ZcashOperation[]
  return {
    ...(Object.fromEntries(operations.map(name => [name, call(name)])) as unknown as ZcashBridge),
    startSync(request, observer: ZcashSyncObserver) {
      const syncId = send('startSync', [request], answer => {
        if ('message' in answer) observer.error(new Error(answer.message))
        else if (answer.type === 'start-sync-progress') observer.next(answer.result)
        else observer.complete()
      })
      return () => {
        answers.delete(syncId)
        send('stopSync', [syncId], () => {})
      }
    },
  }
}

import { RequestCancelled } from '#core/errors/wallet-errors.ts'

type Pending<Value> = {
  resolve(value: Value): void
  reject(error: Error): void
  /** It can no longer be taken back. */
  committed: boolean
}

/** Holds the one request that the user is busy with. A newer one ends it, unless it is committed. */
export function createPendingRequestTracker<Value>() {
  const requests = new Map<string, Pending<Value>>()
  let current: string | undefined

  const take = (id: string): Pending<Value> | undefined => {
    const request = requests.get(id)
    requests.delete(id)
    if (request && current === id) current = undefined
    return request
  }

  const cancel = (id = current) => {
    if (id === undefined || id !== current || requests.get(id)?.committed) return
    take(id)?.reject(new RequestCancelled())
  }

  return {
    begin(): Promise<Value> {
      cancel()
      const id = crypto.randomUUID()
      current = id
      return new Promise((resolve, reject) => {
        requests.set(id, { resolve, reject, committed: false })
      })
    },
    getId: () => current,
    settle: (id: string, value: Value) => take(id)?.resolve(value),
    reject: (id: string, error: Error) => take(id)?.reject(error),
    markCommitted(id: string) {
      const request = requests.get(id)
      if (request) request.committed = true
    },
    cancel,
  }
}

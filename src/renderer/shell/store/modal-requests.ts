import type { Middleware } from '@reduxjs/toolkit'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import type { ModalsState } from './modals.slice.ts'

/** A modal whose opener waits, such as an embedded app: for a result, or for the reason why there is none. */
type ModalRequest = { onResult?(result: unknown): void; onCancel(reason: unknown): void }

function isRequest(data: unknown): data is ModalRequest {
  return typeof (data as Partial<ModalRequest> | undefined)?.onCancel === 'function'
}

/** Lets only the first answer through. */
export function answeredOnce<Data>(data: Data): Data {
  if (!isRequest(data)) return data
  const { onResult, onCancel } = data
  let isAnswered = false
  const asFirst = (answer: ((value: unknown) => void) | undefined) => (value: unknown) => {
    if (isAnswered) return
    isAnswered = true
    answer?.(value)
  }
  return { ...data, onResult: asFirst(onResult), onCancel: asFirst(onCancel) }
}

/** Answers for modals that go without a word: closed from outside, or replaced by another request. */
export const cancelLeftRequests: Middleware<object, { modals: ModalsState }> =
  ({ getState }) =>
  next =>
  action => {
    const before = getState().modals
    const result = next(action)
    const after = getState().modals
    if (after !== before) {
      for (const [name, modal] of Object.entries(before)) {
        const data = modal?.isOpened && modal.data
        if (isRequest(data) && data.onCancel !== (after[name]?.data as typeof data)?.onCancel) {
          // A modal may close itself just before it answers.
          queueMicrotask(() => data.onCancel(new RequestCancelled('Interrupted by user')))
        }
      }
    }
    return result
  }

import { defineError } from '#core/errors/typed-error.ts'

export const KovaAppModalAlreadyOpenError = defineError('KovaAppModalAlreadyOpenError')
export const KovaAppModalUnknownRequestIdError = defineError('KovaAppModalUnknownRequestIdError')

type ModalAnswer = { result: unknown }
type ModalRequest = {
  payload: unknown
  resolve(answer: ModalAnswer): void
  reject(error: Error): void
  closeHandler?: () => void
}

/** Of all apps together: an answered request is no longer here, so there is one at most. */
const open = new Map<string, ModalRequest>()

/** An app asks for a modal with another of its pages, and gets what that page answers. */
export function registerModalRequest({ payload }: { payload: unknown }): {
  requestId: string
  promise: Promise<ModalAnswer>
} {
  if (open.size > 0) throw new KovaAppModalAlreadyOpenError('A kova-app modal is already open')
  const requestId = crypto.randomUUID()
  const promise = new Promise<ModalAnswer>((resolve, reject) => {
    open.set(requestId, { payload, resolve, reject })
  })
  return { requestId, promise }
}

export function getModalPayload(requestId: string): unknown {
  const request = open.get(requestId)
  if (request) return request.payload
  throw new KovaAppModalUnknownRequestIdError(`No kova-app modal found for requestId: ${requestId}`)
}

export function setModalCloseHandler(requestId: string, closeHandler: () => void): void {
  const request = open.get(requestId)
  if (request) request.closeHandler = closeHandler
}

/** The page in the modal has an answer. */
export function closeModalRequest(requestId: string, result?: unknown): void {
  const request = take(requestId)
  try {
    request?.closeHandler?.()
  } finally {
    request?.resolve({ result })
  }
}

/** The user closed the modal. */
export function dismissModalRequest(requestId: string): void {
  take(requestId)?.resolve({ result: undefined })
}

export function rejectModalRequest(requestId: string, error: Error): void {
  take(requestId)?.reject(error)
}

function take(requestId: string): ModalRequest | undefined {
  const request = open.get(requestId)
  open.delete(requestId)
  return request
}

import { isErrorNamed } from './typed-error.ts'

/** So nodes say that they have failed themselves. What they were sent may have gone on before. */
const nodeFailure = /^internal error\.?$|\btimed out\b/i

/** After such an error, the network may have taken what it was sent. */
export const isWithoutAnswer = (error: unknown): boolean =>
  (error instanceof Error && nodeFailure.test(error.message)) ||
  isErrorNamed(
    error,
    'MaybeSent',
    'NetworkDown',
    'TalisoAPI5xx',
    'UnexpectedHttpAnswer',
    // An answer of another form is neither a yes nor a no.
    'ZodError',
    // So the browser's own requests fail, which the chains' libraries send.
    'TypeError',
    'AbortError',
    'TimeoutError',
  )

import { isErrorNamed } from './typed-error.ts'

/** After such an error, the network may have taken what it was sent. */
export const isWithoutAnswer = (error: unknown): boolean =>
  isErrorNamed(
    error,
    'MaybeSent',
    'NetworkDown',
    'TalisoAPI5xx',
    'UnexpectedHttpAnswer',
    // So the browser's own requests fail, which the chains' libraries send.
    'TypeError',
    'AbortError',
    'TimeoutError',
  )

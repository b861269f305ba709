import {
  isHttpError,
  NetworkDown,
  TalisoAPI5xx,
  toReadingError,
} from '#core/network/network-errors.ts'

const networkTags = ['NETWORK_ERROR', 'TIMEOUT']
const serverFault = /server response (5\d\d)/i

/** Whether the chain's services are to blame, rather than the device or the wallet. */
function isNetworkFailure(error: Error & { _tag?: unknown }): boolean {
  return networkTags.includes(String(error._tag)) || serverFault.test(error.message)
}

/** Chain libraries have errors of their own, which mean nothing to the user. */
export function toShownFailure(error: Error): Error {
  if (isHttpError(error) || !isNetworkFailure(error)) return toReadingError(error)
  const status = Number(serverFault.exec(error.message)?.[1])
  const Failure = status ? TalisoAPI5xx : NetworkDown
  return new Failure(error.message, { ...(status && { status }) }, { cause: error })
}

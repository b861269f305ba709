import { UserRefusedAddress, WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import { StatusCodes, TransportStatusError } from '#core/errors/transport-status.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { AddressFunction } from '#core/model/device-access.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { streamJob } from './stream-job.ts'

type ReceiveOptions<A extends Account> = {
  /** For chains on which an account's address does not follow from its key. */
  keyControlsAccount?(publicKey: string, account: A): boolean | Promise<boolean>
}

/** The `receive` of an account bridge: an address to verify must be the one that the app shows. */
export function createAccountReceive<A extends Account = Account>(
  getAddress: AddressFunction,
  { keyControlsAccount }: ReceiveOptions<A> = {},
): AccountBridge<TransactionCommon, A>['receive'] {
  return (account, { deviceId, verify, path = account.freshAddressPath }) =>
    streamJob(async (emit, signal) => {
      const { currency, derivationMode, freshAddress, freshAddressPath } = account
      const answer = await getAddress(deviceId, { path, currency, derivationMode, verify, signal })
      const isOwn = keyControlsAccount
        ? await keyControlsAccount(answer.publicKey, account)
        : answer.address === freshAddress || path !== freshAddressPath
      if (verify && !isOwn) throw new WrongDeviceForAccount()
      emit(keyControlsAccount ? { ...answer, address: freshAddress } : answer)
    })
}

/** Some device apps answer a refused address with the status for wrong parameters. */
const refusals: readonly number[] = [
  StatusCodes.CONDITIONS_OF_USE_NOT_SATISFIED,
  StatusCodes.USER_REFUSED_ON_DEVICE,
]

export function getAddressWithErrorMapping(getAddress: AddressFunction): AddressFunction {
  return async (deviceId, request) => {
    const title = `getAddress ${request.currency.id} on ${request.path}`
    try {
      const answer = await getAddress(deviceId, request)
      log('hw', title)
      return answer
    } catch (error) {
      log('hw', `${title} FAILED ${toError(error)}`)
      throw isRefusal(error, request.verify) ? new UserRefusedAddress() : error
    }
  }
}

function isRefusal(error: unknown, verify = false): boolean {
  if (isErrorNamed(error, 'UserRefusedOnDevice')) return true
  if (!(error instanceof TransportStatusError)) return false
  return (
    refusals.includes(error.statusCode) ||
    (verify && error.statusCode === StatusCodes.INCORRECT_P1_P2)
  )
}

import type { Observable } from 'rxjs'
import { createEventStream } from '#core/async/event-stream.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import { StatusCodes, TransportStatusError } from '#core/errors/transport-status.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'

export type VerifyAddressJobState =
  /** The device shows its address and waits for the user to compare. */
  | { type: 'verifying' }
  | { type: 'verified' | 'mismatch' | 'unsupported' }
  /** The user refused the address on the device. */
  | { type: 'cancelled'; retry(): void }

const CONNECTED_DEVICE = ''

/** Shows the account's address on the connected device, with the account's app open there. */
export function verifyAddress(account: Account): Observable<VerifyAddressJobState> {
  return createEventStream<VerifyAddressJobState>(async ({ emit, follow }) => {
    const bridge = await getAccountBridge(account)
    const ask = (verify: boolean) =>
      follow(bridge.receive(account, { deviceId: CONNECTED_DEVICE, verify }))

    async function compare(): Promise<void> {
      // A device that derives another address need not show it: the user might give out that one.
      const { address } = await ask(false)
      if (address !== account.freshAddress) throw new WrongDeviceForAccount()
      emit({ type: 'verifying' })
      await ask(true)
    }

    while (true) {
      const end = await compare().then(() => 'verified' as const, explainFailure)
      if (end !== 'cancelled') return emit({ type: end })
      await new Promise<void>(retry => emit({ type: end, retry }))
    }
  })
}

/** Whoever runs the job deals with all other failures, such as a device that was unplugged. */
function explainFailure(error: unknown): 'mismatch' | 'cancelled' | 'unsupported' {
  if (isErrorNamed(error, 'WrongDeviceForAccount')) return 'mismatch'
  if (isErrorNamed(error, 'UserRefusedAddress', 'UserRefusedOnDevice')) return 'cancelled'
  if (isErrorNamed(error, 'UnsupportedFeatureError') || isUnknownCommand(error))
    return 'unsupported'
  throw error
}

const unknownCommands: readonly number[] = [
  StatusCodes.INS_NOT_SUPPORTED,
  StatusCodes.FUNCTION_NOT_SUPPORTED,
]
const isUnknownCommand = (error: unknown) =>
  error instanceof TransportStatusError && unknownCommands.includes(error.statusCode)

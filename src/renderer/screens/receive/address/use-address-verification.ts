import { useEffect, useEffectEvent, useState } from 'react'
import { defer } from 'rxjs'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { DisconnectedDevice } from '#core/errors/device-errors.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import {
  confirmAddress,
  doubtAddresses,
} from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import type { ReceiveFlow } from '../dialog/receive-steps.ts'

type Options = Pick<
  ReceiveFlow,
  'device' | 'isDeviceSkipped' | 'isAddressVerified' | 'onChangeAddressVerified'
> & { account: Account }

/**
 * The address to show: the account's, and once the device has confirmed one, that one. It stays as
 * it is while the step is open, for a sync may bring the account another.
 */
export function useAddressVerification({ device, ...options }: Options): string {
  const { isDeviceSkipped, isAddressVerified, onChangeAddressVerified } = options
  const [account] = useState(options.account)
  const [deviceId] = useState(device?.deviceId)
  const [address, setAddress] = useState(account.freshAddress)
  const bridge = useAccountBridge(account)
  const dispatch = useAppDispatch()
  const isDue = !isDeviceSkipped && isAddressVerified === null

  const confirm = useEffectEvent((confirmed: string) => {
    setAddress(confirmed)
    dispatch(confirmAddress(account))
    onChangeAddressVerified(true)
  })
  const fail = useEffectEvent((error: Error) => {
    if (isErrorNamed(error, ...refusals)) dispatch(doubtAddresses([account]))
    onChangeAddressVerified(false, error)
  })
  useEffect(() => {
    if (!isDue) return
    const verifying = defer(() => {
      if (deviceId === undefined) throw new DisconnectedDevice()
      return bridge.receive(account, { deviceId, verify: true })
    }).subscribe({
      next: answer => confirm(answer.address),
      error: thrown => fail(toError(thrown)),
    })
    return () => verifying.unsubscribe()
  }, [isDue, bridge, account, deviceId])

  return address
}

const refusals = ['WrongDeviceForAccount', 'UserRefusedAddress', 'UserRefusedOnDevice']

import { useEffect, useEffectEvent, useState } from 'react'
import { defer } from 'rxjs'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { DisconnectedDevice } from '#core/errors/device-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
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
  const isDue = !isDeviceSkipped && isAddressVerified === null

  const confirm = useEffectEvent((confirmed: string) => {
    setAddress(confirmed)
    onChangeAddressVerified(true)
  })
  const fail = useEffectEvent((error: Error) => onChangeAddressVerified(false, error))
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

import { bytesToHex } from '@noble/hashes/utils.js'
import { from, map, type Observable } from 'rxjs'
import type { SelectedDevice } from '#device/connect-app/selected-device.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import type { ExchangeType } from '../types/exchange-type.ts'
import { createExchangeApp } from './exchange-app.ts'

type StartExchangeRequest = {
  device: SelectedDevice
  /** As the device numbers them. */
  exchangeType: number
}

type StartExchangeEvent = {
  type: 'start-exchange-result'
  startExchangeResult: { nonce: string; device: SelectedDevice }
}

/** Begins an exchange on the device, whose Exchange app is open. The provider signs for its id. */
export function startExchangeTask({
  device,
  exchangeType,
}: StartExchangeRequest): Observable<StartExchangeEvent> {
  return withDevice(device.deviceId, { matchDeviceByName: device.deviceName })(transport =>
    from(createExchangeApp(transport, exchangeType as ExchangeType).start()),
  ).pipe(
    map(id => ({
      type: 'start-exchange-result',
      startExchangeResult: { nonce: bytesToHex(id), device },
    })),
  )
}

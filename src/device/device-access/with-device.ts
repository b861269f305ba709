import { Observable, type Subscriber } from 'rxjs'
import { DisconnectedDeviceDuringOperation } from '#core/errors/device-errors.ts'
import { toWalletError } from '../device-actions/wallet-error.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { getDeviceManagementKit } from '../kit/shared-kit.ts'
import { DmkTransportAdapter } from './kit-adapter.ts'
import { type OpenDeviceOptions, openDevice } from './open-device.ts'

type DeviceJob<Value> = (transport: DmkTransportAdapter) => Observable<Value>

/** The next job often follows at once, and finds the session still open. */
const RELEASE_DELAY = 1000

/**
 * Runs a job on a device and gives the job's stream: one job on a device at a time. The device is
 * released when the stream ends or its subscriber leaves. The empty id is the current device.
 */
export function withDevice(deviceId: string, options?: OpenDeviceOptions) {
  return <Value>(job: DeviceJob<Value>): Observable<Value> =>
    new Observable<Value>(subscriber => {
      const kit = getDeviceManagementKit()
      const run = async () => {
        const sessionId = await openDevice(kit, deviceId, options)
        try {
          await kit.reserve({ sessionId, job: () => runJob(kit, sessionId, job, subscriber) })
        } finally {
          setTimeout(() => kit.disconnect({ sessionId }), RELEASE_DELAY)
        }
      }
      run().catch(error => subscriber.error(toWalletError(error)))
    })
}

/** Resolves when the job's stream has ended or nobody listens to it any more. */
async function runJob<Value>(
  kit: DeviceManagementKit,
  sessionId: string,
  job: DeviceJob<Value>,
  subscriber: Subscriber<Value>,
): Promise<void> {
  // A job may wait for something else than the device, and would never notice that it is gone.
  const fail = () => subscriber.error(new DisconnectedDeviceDuringOperation())
  subscriber.add(
    kit.getDeviceSessionState({ sessionId }).subscribe({ error: fail, complete: fail }),
  )
  if (subscriber.closed) return
  const transport = new DmkTransportAdapter(kit, sessionId)
  await new Promise<void>(resolve => {
    subscriber.add(() => {
      void transport.close()
      resolve()
    })
    job(transport).subscribe(subscriber)
  })
}

/** The same for jobs that keep a reference to the transport. */
export function openDeviceWithTransportRef<Value>(
  deviceId: string,
  deviceName: string | undefined,
  job: (tools: { transportRef: { current: DmkTransportAdapter } }) => Observable<Value>,
): Observable<Value> {
  return withDevice(deviceId, { matchDeviceByName: deviceName })(transport =>
    job({ transportRef: { current: transport } }),
  )
}

import { fromEvent, type Observable } from 'rxjs'
import type { ApduResponse } from '../apdu/apdu.ts'
import type { CommandResult } from '../commands/command.ts'
import { toKitError } from '../commands/command-errors.ts'
import { ConnectionError } from './connection-errors.ts'
import { createHidReplyReader, toHidFrames } from './hid-frames.ts'
import { type DeviceConnection, readReply } from './transport.ts'
import type { HidEvent, HidReportEvent, WebHid, WebHidDevice } from './web-hid.ts'

type Result = CommandResult<ApduResponse>
type Exchange = { read(report: Uint8Array): Uint8Array | undefined; settle(result: Result): void }

/** Over a device that is open already. `onLost` is not called after `close`. */
export function createHidConnection(
  hid: WebHid,
  device: WebHidDevice,
  onLost: () => void,
): DeviceConnection {
  let exchange: Exchange | undefined
  const reports = (fromEvent(device, 'inputreport') as Observable<unknown>).subscribe(event =>
    onReport((event as HidReportEvent).data),
  )
  const unplugs = (fromEvent(hid, 'disconnect') as Observable<unknown>).subscribe(event => {
    if ((event as HidEvent).device === device) lose('DeviceDisconnectedWhileSendingError')
  })
  const isOver = () => reports.closed

  return {
    async exchange(apdu) {
      if (isOver()) return { error: new ConnectionError('DeviceDisconnectedBeforeSendingApdu') }
      // A channel of its own keeps late reports of an earlier reply out of this one.
      const channel = Math.floor(Math.random() * 0x10000)
      const result = new Promise<Result>(settle => {
        exchange = { read: createHidReplyReader(channel), settle }
      })
      sendFrames(device, toHidFrames(channel, apdu)).catch(error =>
        lose('WebHidSendReportError', error),
      )
      return result
    },
    async close() {
      if (isOver()) return
      stop(new ConnectionError('DisconnectError'))
      await device.close()
    },
  }

  function onReport({ buffer, byteOffset, byteLength }: DataView): void {
    try {
      const reply = exchange?.read(new Uint8Array(buffer, byteOffset, byteLength))
      if (reply) finish(readReply(reply))
    } catch (error) {
      finish({ error: toKitError(error) })
    }
  }

  function finish(result: Result): void {
    exchange?.settle(result)
    exchange = undefined
  }

  function lose(tag: ConstructorParameters<typeof ConnectionError>[0], error?: unknown): void {
    if (isOver()) return
    stop(new ConnectionError(tag, error))
    onLost()
  }

  function stop(error: ConnectionError): void {
    reports.unsubscribe()
    unplugs.unsubscribe()
    finish({ error })
  }
}

const REPORT_ID = 0

async function sendFrames(device: WebHidDevice, frames: Uint8Array[]): Promise<void> {
  for (const frame of frames) await device.sendReport(REPORT_ID, new Uint8Array(frame))
}

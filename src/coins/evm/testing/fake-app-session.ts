import { Observable } from 'rxjs'
import type { Apdu } from '#device/apdu/apdu.ts'
import type { Command } from '#device/commands/command.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import type { DeviceAction, DeviceActionState } from '#device/device-actions/device-action.ts'

/** For what the sandbox's apps never do: a session whose app is one function. A number is a status. */
export function fakeAppSession(answer: (apdu: Apdu) => Uint8Array | number): KitSession {
  const device = {
    async sendCommand<Data>(command: Command<Data>) {
      const answered = answer(command.getApdu())
      const isStatus = typeof answered === 'number'
      const status = isStatus ? answered : 0x9000
      const statusCode = Uint8Array.of(status >> 8, status & 0xff)
      const data = isStatus ? new Uint8Array() : answered
      return command.parseResponse({ statusCode, data }, 'umbra' as never)
    },
    getDeviceModel: () => ({ id: 'umbra' }),
  }
  const executeDeviceAction = ({ deviceAction }: { deviceAction: DeviceAction<unknown> }) => ({
    cancel() {},
    observable: new Observable<DeviceActionState<unknown>>(observer => {
      const tools = { device } as unknown as Parameters<typeof deviceAction.run>[0]
      void deviceAction.run(tools, state => observer.next(state)).then(() => observer.complete())
    }),
  })
  return { sessionId: '', dmk: { executeDeviceAction } } as unknown as KitSession
}

import type { Observable } from 'rxjs'
import { UserRefusedDeviceNameChange } from '#core/errors/device-errors.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { unverifiedInstructions } from '../commands/os-instructions.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceActionHook, useDeviceEvents } from '../connect-app/device-action-hook.ts'
import { type DeviceStepEvent, type DeviceTarget, runDeviceJob } from '../connect-app/device-job.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import { requestSystem } from '../connect-app/system-request.ts'

type RenameRequest = { name: string }
type RenameEvent = DeviceStepEvent | { type: 'renamed'; name: string }

/** The device asks its user for consent. */
export function renameDevice({
  name,
  ...target
}: DeviceTarget & RenameRequest): Observable<RenameEvent> {
  return runDeviceJob<RenameEvent>(target, async tools => {
    await reachDashboard(tools)
    tools.emit({ type: 'device-permission-requested' })
    const { status } = await requestSystem(
      tools.transport,
      unverifiedInstructions.setDeviceName,
      new ByteArrayBuilder().addAsciiStringToData(name).build(),
      [StatusCodes.USER_REFUSED_ON_DEVICE],
    )
    if (status !== StatusCodes.OK) throw new UserRefusedDeviceNameChange()
    tools.emit({ type: 'renamed', name })
  })
}

type RenameState = DeviceProgress & { name: string | null }

/** `allowManagerRequested` says that the device asks for consent. */
export const renameDeviceAction: DeviceActionHook<
  RenameRequest,
  RenameState & { onRetry(): void },
  RenameRequest
> = {
  useHook: (device, { name }) =>
    useDeviceEvents({
      device,
      name: 'rename-device',
      job: name,
      run: target => renameDevice({ ...target, name }),
      initial,
      reduce,
    }),
  mapResult: ({ name }) => (name === null ? null : { name }),
}

const initial: RenameState = { ...initialProgress, name: null }
const reduce = reduceDeviceEvents<RenameState, RenameEvent>(initial, {
  renamed: ({ name }) => ({ name }),
})

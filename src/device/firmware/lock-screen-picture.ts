import { bytesToHex } from '@noble/hashes/utils.js'
import type { Observable } from 'rxjs'
import {
  DeviceInRecoveryMode,
  ImageDoesNotExistOnDevice,
  UserRefusedOnDevice,
} from '#core/errors/device-errors.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { dashboardInstructions, unverifiedInstructions } from '../commands/os-instructions.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceActionHook, useDeviceEvents } from '../connect-app/device-action-hook.ts'
import { type DeviceStepEvent, type DeviceTarget, runDeviceJob } from '../connect-app/device-job.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import { requestSystem, UNKNOWN_REQUEST } from '../connect-app/system-request.ts'
import { unpackPicture } from './picture-container.ts'

const { CUSTOM_IMAGE_EMPTY, DEVICE_IN_RECOVERY_MODE, UNKNOWN_APDU, USER_REFUSED_ON_DEVICE } =
  StatusCodes

/** In bytes, as the device keeps the picture; 0 without one, or where the device takes none. */
export async function getCustomImageSize(transport: DeviceTransport): Promise<number> {
  const { getPictureSize } = dashboardInstructions
  const explained = [DEVICE_IN_RECOVERY_MODE, UNKNOWN_APDU]
  const { status, data } = await requestSystem(transport, getPictureSize, undefined, explained)
  if (status === DEVICE_IN_RECOVERY_MODE) throw new DeviceInRecoveryMode()
  return status === UNKNOWN_APDU ? 0 : new DataView(data.buffer, data.byteOffset).getUint32(0)
}

/** Empty when the device holds no picture. */
export async function getCustomImageHash(transport: DeviceTransport): Promise<string> {
  const { getPictureHash } = dashboardInstructions
  const explained = [CUSTOM_IMAGE_EMPTY, DEVICE_IN_RECOVERY_MODE]
  const { status, data } = await requestSystem(transport, getPictureHash, undefined, explained)
  if (status === DEVICE_IN_RECOVERY_MODE) throw new DeviceInRecoveryMode()
  return status === CUSTOM_IMAGE_EMPTY ? '' : bytesToHex(data)
}

const PART = 255

/** The picture's pixels as hexadecimal text; empty when there is none that can be read. */
export async function readCustomImage(transport: DeviceTransport): Promise<string> {
  const size = await getCustomImageSize(transport)
  const container = new Uint8Array(size)
  for (let offset = 0; offset < size; ) {
    const range = new ByteArrayBuilder()
      .add32BitUIntToData(offset)
      .add8BitUIntToData(Math.min(PART, size - offset))
      .build()
    const { readPicture } = unverifiedInstructions
    const { data } = await requestSystem(transport, readPicture, range, UNKNOWN_REQUEST)
    if (data.length === 0) return ''
    container.set(data, offset)
    offset += data.length
  }
  return size === 0 ? '' : unpackPicture(container)
}

type RemovalEvent =
  DeviceStepEvent | { type: 'removeImagePermissionRequested' } | { type: 'imageRemoved' }

/** Takes the picture off the selected device, after its user agreed there. */
export const removeCustomImage: DeviceActionHook<
  null | undefined,
  RemovalState & { onRetry(): void },
  { imageRemoved: true }
> = {
  useHook: device =>
    useDeviceEvents({
      device,
      name: 'remove-custom-lock-screen',
      job: 'remove',
      run: removePicture,
      initial,
      reduce,
    }),
  mapResult: ({ imageRemoved }) => (imageRemoved ? { imageRemoved } : null),
}

type RemovalState = DeviceProgress & {
  imageRemoveRequested: boolean
  imageRemoved: boolean
}
const initial: RemovalState = {
  ...initialProgress,
  imageRemoveRequested: false,
  imageRemoved: false,
}
const reduce = reduceDeviceEvents<RemovalState, RemovalEvent>(initial, {
  removeImagePermissionRequested: () => ({ imageRemoveRequested: true }),
  imageRemoved: () => ({ imageRemoveRequested: false, imageRemoved: true }),
})

const removalErrors: Partial<Record<number, new () => Error>> = {
  [CUSTOM_IMAGE_EMPTY]: ImageDoesNotExistOnDevice,
  [DEVICE_IN_RECOVERY_MODE]: DeviceInRecoveryMode,
  [USER_REFUSED_ON_DEVICE]: UserRefusedOnDevice,
}

export function removePicture(target: DeviceTarget): Observable<RemovalEvent> {
  return runDeviceJob<RemovalEvent>(target, async tools => {
    await reachDashboard(tools)
    tools.emit({ type: 'removeImagePermissionRequested' })
    const { status } = await requestSystem(
      tools.transport,
      dashboardInstructions.removePicture,
      undefined,
      Object.keys(removalErrors).map(Number),
    )
    const Failure = removalErrors[status]
    if (Failure) throw new Failure()
    tools.emit({ type: 'imageRemoved' })
  })
}

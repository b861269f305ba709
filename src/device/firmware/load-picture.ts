import type { Observable } from 'rxjs'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { getScreenSpecs, type LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'
import {
  ImageCommitRefusedOnDevice,
  ImageLoadRefusedOnDevice,
  ManagerNotEnoughSpace,
} from '#core/errors/device-errors.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { dashboardInstructions } from '../commands/os-instructions.ts'
import { splitInChunks } from '../commands/split-in-chunks.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceActionHook, useDeviceEvents } from '../connect-app/device-action-hook.ts'
import { type DeviceStepEvent, type DeviceTarget, runDeviceJob } from '../connect-app/device-job.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import { requestSystem } from '../connect-app/system-request.ts'
import { getCustomImageHash, getCustomImageSize } from './lock-screen-picture.ts'
import { encodeLockScreenImage } from './picture-container.ts'

export type LoadImageRequest = {
  /** The pixels as `encodeLockScreenImage` takes them. */
  hexImage: string
  /** False for a picture that was read from a device. */
  padImage?: boolean
  deviceModelId: LockScreenModelId
}

export type LoadImageEvent =
  | DeviceStepEvent
  | { type: 'loadImagePermissionRequested' }
  | { type: 'progress'; progress: number }
  | { type: 'commitImagePermissionRequested' }
  | { type: 'imageLoaded'; imageSize: number; imageHash: string }

/** What fits into one command beside the offset. */
const PART = 251
const { NOT_ENOUGH_SPACE, USER_REFUSED_ON_DEVICE } = StatusCodes

/** Puts a picture on the lock screen. Its user agrees before the transfer and after it. */
export function loadImageTask({
  hexImage,
  padImage,
  deviceModelId,
  ...target
}: DeviceTarget & LoadImageRequest): Observable<LoadImageEvent> {
  const { productName } = getDeviceModel(deviceModelId)
  const { createPicture, writePicture, commitPicture } = dashboardInstructions
  return runDeviceJob<LoadImageEvent>(target, async tools => {
    const { transport, emit } = tools
    await reachDashboard(tools)
    const picture = await encodeLockScreenImage(hexImage, getScreenSpecs(deviceModelId), padImage)

    emit({ type: 'loadImagePermissionRequested' })
    const size = new ByteArrayBuilder().add32BitUIntToData(picture.length).build()
    const explained = [NOT_ENOUGH_SPACE, USER_REFUSED_ON_DEVICE]
    const created = await requestSystem(transport, createPicture, size, explained)
    if (created.status === USER_REFUSED_ON_DEVICE)
      throw new ImageLoadRefusedOnDevice('5501', { productName })
    if (created.status === NOT_ENOUGH_SPACE)
      throw new ManagerNotEnoughSpace(undefined, { managerAppName: '' })

    for (const [index, { chunkedData }] of splitInChunks(picture, PART).entries()) {
      const offset = index * PART
      emit({ type: 'progress', progress: (offset + 1) / picture.length })
      const part = new ByteArrayBuilder().add32BitUIntToData(offset).addBufferToData(chunkedData)
      await requestSystem(transport, writePicture, part.build())
    }

    emit({ type: 'commitImagePermissionRequested' })
    const kept = await requestSystem(transport, commitPicture, undefined, [USER_REFUSED_ON_DEVICE])
    if (kept.status === USER_REFUSED_ON_DEVICE)
      throw new ImageCommitRefusedOnDevice('5501', { productName })
    const imageSize = await getCustomImageSize(transport)
    emit({ type: 'imageLoaded', imageSize, imageHash: await getCustomImageHash(transport) })
  })
}

export type LoadImageState = DeviceProgress & {
  imageLoadRequested: boolean
  loadingImage: boolean
  /** Of the transfer, from 0 to 1. */
  progress: number
  imageCommitRequested: boolean
  imageLoaded: boolean
  imageSize: number
  imageHash: string
}

export const loadImageAction: DeviceActionHook<
  LoadImageRequest,
  LoadImageState & { onRetry(): void },
  Pick<LoadImageState, 'imageHash' | 'imageSize'>
> = {
  useHook: (device, request) =>
    useDeviceEvents({
      device,
      name: 'load-custom-lock-screen',
      job: request.hexImage,
      run: target => loadImageTask({ ...target, ...request }),
      initial,
      reduce,
    }),
  mapResult: ({ imageLoaded, imageHash, imageSize }) =>
    imageLoaded ? { imageHash, imageSize } : null,
}

const noStep = { imageLoadRequested: false, loadingImage: false, imageCommitRequested: false }
const initial: LoadImageState = {
  ...initialProgress,
  ...noStep,
  progress: 0,
  imageLoaded: false,
  imageSize: 0,
  imageHash: '',
}

const reduce = reduceDeviceEvents<LoadImageState, LoadImageEvent>(initial, {
  loadImagePermissionRequested: () => ({ ...noStep, imageLoadRequested: true }),
  progress: ({ progress }) => ({ ...noStep, loadingImage: true, progress }),
  commitImagePermissionRequested: () => ({ ...noStep, imageCommitRequested: true }),
  imageLoaded: ({ imageSize, imageHash }) => ({
    ...noStep,
    imageLoaded: true,
    imageSize,
    imageHash,
  }),
})

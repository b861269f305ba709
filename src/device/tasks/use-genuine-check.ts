import { of } from 'rxjs'
import { getEnv } from '#core/env/env.ts'
import { type DeviceActionHook, useDeviceEvents } from '../connect-app/device-action-hook.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import type { SelectedDevice } from '../connect-app/selected-device.ts'
import { checkGenuine, type GenuineCheckEvent } from './genuine-check.ts'

type GenuineCheckState = DeviceProgress & { isGenuine: boolean }
type Result = { device: SelectedDevice }

export const connectAndGenuineCheckAction: DeviceActionHook<
  null | undefined,
  GenuineCheckState & { onRetry(): void },
  Result
> = {
  useHook: device =>
    useDeviceEvents({
      device,
      name: 'genuine-check',
      job: 'check',
      run: target =>
        getEnv('MOCK') ? of<GenuineCheckEvent>({ type: 'genuine' }) : checkGenuine(target),
      initial,
      reduce,
    }),
  mapResult: ({ device, isGenuine }) => (device && isGenuine ? { device } : null),
}

const initial: GenuineCheckState = { ...initialProgress, isGenuine: false }
const reduce = reduceDeviceEvents<GenuineCheckState, GenuineCheckEvent>(initial, {
  genuine: () => ({ isGenuine: true }),
})

import { useEffect, useEffectEvent, useReducer, useState } from 'react'
import { BehaviorSubject, type Observable, retry, throwError, timer } from 'rxjs'
import type { DeviceModel } from '#core/device-models/device-model.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { reachDashboard } from '../connect-app/dashboard.ts'
import { type DeviceStepEvent, type DeviceTarget, runDeviceJob } from '../connect-app/device-job.ts'
import {
  type DeviceProgress,
  initialProgress,
  reduceDeviceEvents,
} from '../connect-app/device-progress.ts'
import type { AppDataBackup } from '../firmware/app-data-backup.ts'
import {
  type AppDataStorage,
  countKeptData,
  installAppRestoringData,
  uninstallAppKeepingData,
} from '../firmware/keep-app-data.ts'
import {
  type AppManagerAction,
  type AppManagerState,
  type AppOperation,
  createAppManagerState,
  getNextAppOperation,
  reduceAppManager,
} from '../manager/app-manager-state.ts'
import type { ManagerResult } from './manager-task.ts'

type Options = Pick<ManagerResult, 'apps' | 'installed' | 'deviceInfo'> & {
  deviceModel: DeviceModel
  device: DeviceTarget
  /** Installed at once. */
  appsToRestore?: string[]
  storage: AppDataStorage
}

export type AppManager = {
  state: AppManagerState
  dispatch(action: AppManagerAction): void
  /** What the operation under way needs of the user. */
  progress: DeviceProgress
  dataChoice: DataChoice | null
}

/** Several devices may have left data of this app. The user tells which of it belongs to this one. */
export type DataChoice = {
  name: string
  copies: AppDataBackup[]
  /** Nothing lets the app begin anew. */
  choose(copy: AppDataBackup | undefined): void
}

/** Installs and removes what is queued, one app after the other, for as long as the caller is shown. */
export function useAppManager(options: Options): AppManager {
  const { apps, installed, appsToRestore } = options
  const [state, dispatch] = useReducer(reduceAppManager, null, () =>
    createAppManagerState(apps, installed, appsToRestore),
  )
  const [progress, setProgress] = useState(initialProgress)
  const [dataChoice, setDataChoice] = useState<DataChoice | null>(null)

  const operation = state.currentAppOp ?? getNextAppOperation(state)
  const start = useEffectEvent(() => {
    if (!operation) return
    const transferred = new BehaviorSubject(0)
    setProgress(initialProgress)
    setDataChoice(null)
    dispatch({ type: 'operationStarted', operation, progress: transferred })
    return runAppOperation(operation, state.installQueue, options).subscribe({
      next: event => {
        if (event.type === 'progress') transferred.next(event.progress)
        if (event.type === 'dataOffered') {
          const choose = (copy: AppDataBackup | undefined) => {
            setDataChoice(null)
            event.choose(copy)
          }
          return setDataChoice({ ...event, choose })
        }
        if (event.type === 'dataRequested' || event.type === 'dataRefused') dispatch(event)
        setProgress(before => reduce(before, event))
      },
      complete: () =>
        dispatch({ type: 'operationDone', operation, blocks: countBlocks(operation, options) }),
      error: thrown => dispatch({ type: 'operationFailed', operation, error: toError(thrown) }),
    })
  })
  // Once it has started, the operation is another object.
  const job = operation && `${operation.type} ${operation.name}`
  useEffect(() => {
    if (!job) return
    const running = start()
    return () => running?.unsubscribe()
  }, [job])

  return { state, dispatch, progress, dataChoice }
}

type OperationEvent =
  | DeviceStepEvent
  | { type: 'progress'; progress: number }
  | ({ type: 'dataOffered' } & DataChoice)
  | Extract<AppManagerAction, { type: 'dataRequested' | 'dataRefused' }>

const reduce = reduceDeviceEvents<DeviceProgress, OperationEvent>(initialProgress, {
  progress: () => ({ isLoading: true }),
  dataOffered: () => ({ isLoading: true }),
  dataRequested: () => ({ isLoading: true }),
  dataRefused: () => ({ isLoading: true }),
})

function runAppOperation(
  { type, name }: AppOperation,
  queue: string[],
  { device, storage }: Options,
): Observable<OperationEvent> {
  return runDeviceJob<OperationEvent>(device, async tools => {
    const deviceInfo = await reachDashboard(tools)
    const run = type === 'install' ? installAppRestoringData : uninstallAppKeepingData
    const place = {
      transport: tools.transport,
      device: deviceInfo,
      onAllowRequested: () => tools.emit({ type: 'device-permission-requested' }),
      chooseData: (copies: AppDataBackup[]) =>
        new Promise<AppDataBackup | undefined>(choose =>
          tools.emit({ type: 'dataOffered', name, copies, choose }),
        ),
      onDataRequested: async () => {
        const others = queue.filter(app => app !== name)
        const waiting = await countKeptData(tools.transport, others, storage)
        tools.emit({ type: 'dataRequested', name, waiting })
      },
      onDataRefused: () => tools.emit({ type: 'dataRefused', name }),
    }
    await tools.follow(run(place, name, storage), progress =>
      tools.emit({ type: 'progress', progress }),
    )
  }).pipe(retry({ delay: waitForUnlock }))
}

const UNLOCK_PAUSE = 500 // milliseconds

/** A device that locks itself on the way asks for its PIN, and then the app comes anew. */
const waitForUnlock = (error: unknown) =>
  isErrorNamed(error, 'LockedDeviceError') ? timer(UNLOCK_PAUSE) : throwError(() => error)

function countBlocks({ name }: AppOperation, { apps, deviceModel, deviceInfo }: Options): number {
  const { bytes = 0 } = apps.find(app => app.name === name) ?? {}
  return Math.ceil(bytes / deviceModel.getBlockSize(deviceInfo.version))
}

import { useMemo, useState } from 'react'
import { type Observable, scan, tap } from 'rxjs'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { log } from '#core/log/log.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { DeviceActionHook } from '#device/connect-app/device-action-hook.ts'
import { type DeviceProgress, initialProgress } from '#device/connect-app/device-progress.ts'
import type { SelectedDevice } from '#device/connect-app/selected-device.ts'
import type {
  CompleteExchangeEvent,
  CompleteExchangeInput,
} from '#exchange/completion/complete-exchange.ts'
import { useJobState } from './use-job-state.ts'

export type CompleteExchangeRequest = Omit<
  CompleteExchangeInput,
  'deviceId' | 'deviceName' | 'deviceModelId'
>

type ExchangeState = {
  isLoading: boolean
  /** The device shows the exchange and waits for its user. */
  completeExchangeRequested: boolean
  estimatedFees: BigNumber | null
  /** The payment, for the app "Exchange" to sign. */
  completeExchangeResult: TransactionCommon | null
  completeExchangeError: Error | null
}

export type CompleteExchangeState = DeviceProgress &
  ExchangeState & { deviceSignatureRequested: boolean; freezeSelectedDevice: boolean }

type Result = { completeExchangeResult: TransactionCommon } | { completeExchangeError: Error }

const initial: ExchangeState = {
  isLoading: true,
  completeExchangeRequested: false,
  estimatedFees: null,
  completeExchangeResult: null,
  completeExchangeError: null,
}

type Job = { device: SelectedDevice; request: CompleteExchangeRequest }

/**
 * Has the device check and the user approve an exchange. Whoever shows it keeps the action and the
 * request: another request begins anew. The device that it began with stays the one, whatever is
 * connected meanwhile.
 */
export function completeExchangeAction(
  complete: (input: CompleteExchangeInput) => Observable<CompleteExchangeEvent>,
): DeviceActionHook<CompleteExchangeRequest, CompleteExchangeState, Result> {
  return {
    useHook(selected, request) {
      const [begun, begin] = useState<Job>()
      const device = begun?.request === request ? begun.device : (selected ?? null)
      const job = useMemo(() => device && { device, request }, [device, request])
      const state = useJobState(
        job,
        ({ device, request }) => {
          const { deviceId, deviceName, modelId: deviceModelId } = device
          return complete({ ...request, deviceId, deviceName, deviceModelId }).pipe(
            tap({
              subscribe: () => begin({ device, request }),
              next: ({ type }) => log('actions-completeExchange-event', type),
            }),
            scan(reduce, initial),
          )
        },
        initial,
      )
      return {
        ...initialProgress,
        ...state,
        device,
        isLoading: job !== null && state.isLoading,
        deviceSignatureRequested: state.completeExchangeRequested,
        freezeSelectedDevice: begun?.request === request,
      }
    },
    mapResult({ completeExchangeResult, completeExchangeError }) {
      if (completeExchangeResult) return { completeExchangeResult }
      return completeExchangeError && { completeExchangeError }
    },
  }
}

function reduce(state: ExchangeState, event: CompleteExchangeEvent): ExchangeState {
  const next = { ...state, isLoading: false, completeExchangeRequested: false }
  switch (event.type) {
    case 'complete-exchange-requested':
      return { ...next, completeExchangeRequested: true, estimatedFees: event.estimatedFees }
    case 'complete-exchange-result':
      return { ...next, completeExchangeResult: event.completeExchangeResult }
    case 'complete-exchange-error':
      return { ...next, completeExchangeError: event.error }
  }
}

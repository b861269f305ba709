import { toError } from '#core/errors/typed-error.ts'
import { startExchangeTask } from '#exchange/completion/start-exchange.ts'
import type {
  StartExchangeRequest,
  StartExchangeResult,
} from '#renderer/shell/device-action/adapters/use-start-exchange-action.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import type { SwapOrigin } from '#wallet-api/trade-handlers/trade-host.ts'
import type { AskUser } from '#wallet-api/types/ui-hooks.ts'
import { openModalForApp } from './open-for-app.ts'

type Question = Parameters<AskUser<object, StartExchangeResult>>[0]

/** For analytics. */
type Origin = SwapOrigin & { flowInitiatedFrom?: 'Perps' }

let begun: (StartExchangeResult & { origin: Origin }) | undefined

/** The exchange that a device has begun last. Only this one can be completed. */
export const getBegunExchange = () => begun

export function askToStartExchange(
  store: AppStore,
  { onSuccess, onError, ...question }: Question,
  request: StartExchangeRequest,
  origin: Origin = {},
): void {
  openModalForApp(store, question, 'MODAL_PLATFORM_EXCHANGE_START', {
    ...request,
    startExchange: startExchangeTask,
    onResult(result) {
      begun = { ...result, origin }
      onSuccess(result)
    },
    onCancel: reason => {
      const isFailure = typeof reason === 'object' && 'error' in reason
      onError(toError(isFailure ? reason.error : reason))
    },
  })
}

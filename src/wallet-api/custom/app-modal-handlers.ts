import { z } from 'zod'
import { genericError } from '../server/rpc-errors.ts'
import { type WalletApiRequestHandlers, wrapCustomHandler } from '../server/wallet-api-server.ts'
import {
  closeModalRequest,
  getModalPayload,
  registerModalRequest,
  rejectModalRequest,
} from './app-modal.ts'

// The wallet draws these: anything but a text would break its page.
const modalSchema = z.object({
  path: z.string(),
  payload: z.unknown().optional(),
  title: z.string().optional(),
  description: z.string().optional(),
  useCase: z.string().optional(),
})

/** What the wallet needs to show the modal. Its page reads the payload itself. */
export type ModalToShow = Omit<z.infer<typeof modalSchema>, 'payload'> & { requestId: string }
export type KovaAppModalRequest = ModalToShow & {
  /** The app that opened it. Its page at `path` stands in the modal. */
  manifestId: string
}

export function toKovaAppModalState(modal: ModalToShow, manifestId: string): KovaAppModalRequest {
  const { requestId, path, title, description, useCase } = modal
  return { requestId, manifestId, path, title, description, useCase }
}

type ModalHooks = { uiHooks: { 'custom.kovaApp.modal.open': (modal: ModalToShow) => unknown } }

export function kovaAppModalHandlers({ uiHooks }: ModalHooks): WalletApiRequestHandlers {
  const show = uiHooks['custom.kovaApp.modal.open']
  return {
    'custom.kovaApp.modal.open': wrapCustomHandler<{ path?: unknown }>(async params => {
      if (!params?.path) throw genericError('path is required')
      const { payload, ...modal } = modalSchema.parse(params)
      const { requestId, promise } = registerModalRequest({ payload })
      promise.catch(() => undefined) // a failure to show it comes before anyone waits
      try {
        await show({ requestId, ...modal })
      } catch (thrown) {
        const error = thrown instanceof Error ? thrown : genericError(String(thrown))
        rejectModalRequest(requestId, error)
        throw error
      }
      return { requestId, ...(await promise) }
    }),

    'custom.kovaApp.modal.getInitialPayload': wrapCustomHandler<{ requestId?: unknown }>(
      params => ({
        payload: getModalPayload(readRequestId(params)),
      }),
    ),

    'custom.kovaApp.modal.close': wrapCustomHandler<{ requestId?: unknown; result?: unknown }>(
      params => closeModalRequest(readRequestId(params), params?.result),
    ),
  }
}

function readRequestId(params?: { requestId?: unknown }): string {
  if (!params?.requestId) throw genericError('requestId is required')
  return String(params.requestId)
}

import { dismissModalRequest } from '../custom/app-modal.ts'
import { kovaAppModalHandlers, type ModalToShow } from '../custom/app-modal-handlers.ts'
import { busy } from '../server/rpc-errors.ts'
import type { WalletApiRequestHandlers } from '../server/wallet-api-server.ts'

/** Milliseconds after one has closed, in which the user can leave the app. */
const PAUSE = 1000

type ModalScreen = { open(modal: ModalToShow): void; close(requestId: string): void }

/** The modal goes with the page that opened it. */
export function createPageModalHandlers(screen: ModalScreen): WalletApiRequestHandlers {
  let lastClosed = Number.NEGATIVE_INFINITY
  let opened: string | undefined
  const handlers = kovaAppModalHandlers({
    uiHooks: {
      'custom.kovaApp.modal.open'(modal) {
        opened = modal.requestId
        screen.open(modal)
      },
    },
  })
  return {
    ...handlers,

    async 'custom.kovaApp.modal.open'(request, context, walletHandlers) {
      const { page } = context.config
      const { signal } = page
      if (performance.now() - lastClosed < PAUSE) throw busy()
      await page.untilUserIsFree()
      signal.throwIfAborted()
      opened = undefined
      const answer = handlers['custom.kovaApp.modal.open']?.(request, context, walletHandlers)
      const requestId = opened
      if (!requestId) return answer // it was refused
      const leave = () => dismissModalRequest(requestId)
      signal.addEventListener('abort', leave)
      try {
        return await answer
      } finally {
        signal.removeEventListener('abort', leave)
        lastClosed = performance.now()
        screen.close(requestId)
      }
    },
  }
}

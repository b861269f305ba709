import {
  clearKfbInfoDialog,
  kfbInfoDialogSelector,
  setKfbInfoDialog,
} from '#renderer/screens/platform/questions/app-requests.slice.ts'
import {
  requestConfirmation,
  resolveConfirmationDialog,
} from '#renderer/screens/platform/questions/confirmation-request.ts'
import {
  requestMenuOption,
  resolveMenuDialog,
} from '#renderer/screens/platform/questions/menu-request.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import type { TradeHost } from '#wallet-api/trade-handlers/trade-host.ts'
import { askToStartExchange } from './ask-to-start-exchange.ts'
import { describeAsker, openModalForApp } from './open-for-app.ts'

type TradeQuestions = Pick<
  TradeHost,
  'showNoFunds' | 'showInfo' | 'confirm' | 'chooseOption' | 'startExchange'
>

/** How the wallet's dialogs ask what trade apps want to know. */
export function createTradeQuestions(store: AppStore): TradeQuestions {
  const { dispatch, getState, subscribe } = store
  return {
    showNoFunds({ account, parentAccount, onError, ...question }) {
      const data = { account, parentAccount, onCancel: onError }
      openModalForApp(store, question, 'MODAL_NO_FUNDS_STAKE', data)
    },

    showInfo({ title, message, linkText, linkHref, manifest, signal, onError }) {
      const links = { ...(linkText && { linkText }), ...(linkHref && { linkHref }) }
      const info = { title, message, ...links, asker: describeAsker(manifest) }
      const isOpen = () => kfbInfoDialogSelector(getState()) === info
      const close = () => void (isOpen() && dispatch(clearKfbInfoDialog()))
      dispatch(setKfbInfoDialog(info))
      signal.addEventListener('abort', close)
      const stopWatching = subscribe(() => {
        if (isOpen()) return
        stopWatching()
        signal.removeEventListener('abort', close)
        onError(new Error('closed'))
      })
    },

    async confirm({ title, description, ctaLabel, icon, manifest, signal, onSuccess, onError }) {
      const leave = () => void dispatch(resolveConfirmationDialog(false))
      signal.addEventListener('abort', leave)
      const question = { title, description, ctaLabel, icon, asker: describeAsker(manifest) }
      const isConfirmed = await dispatch(requestConfirmation(question))
      signal.removeEventListener('abort', leave)
      if (isConfirmed) onSuccess(true)
      else onError(new Error('not confirmed'))
    },

    async chooseOption({ options, manifest, signal, onSuccess, onError }) {
      const leave = () => void dispatch(resolveMenuDialog(null))
      signal.addEventListener('abort', leave)
      const optionId = await dispatch(requestMenuOption(options, describeAsker(manifest)))
      signal.removeEventListener('abort', leave)
      if (optionId === null) onError(new Error('nothing chosen'))
      else onSuccess(optionId)
    },

    startExchange({ exchangeType, provider, exchange, origin, ...question }) {
      askToStartExchange(store, question, { exchangeType, provider, exchange }, origin)
    },
  }
}

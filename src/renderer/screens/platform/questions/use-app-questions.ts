import { useMemo } from 'react'
import { getMainAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { toError } from '#core/errors/typed-error.ts'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import {
  closeDialog,
  modularDialogParamsSelector,
} from '#renderer/screens/asset-picker/dialog/modular-dialog.slice.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import { useLateFailureToast } from '#renderer/screens/flow-frame/signing/use-late-failure-toast.ts'
import { openOperationDetails } from '#renderer/screens/history/drawer/open-operation-details.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { TransactionToSign, WalletApiUiHooks } from '#wallet-api/types/ui-hooks.ts'
import { askToStartExchange } from './ask-to-start-exchange.ts'
import { describeAsker, getEmbeddedAppPageName, openModalForApp } from './open-for-app.ts'
import { appPayments } from './use-earn-reports.ts'

/** How the wallet's dialogs ask what embedded apps want to know. */
export function useAppQuestions(): WalletApiUiHooks {
  const store = useAppStore()
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const { pushToast } = useToasts()
  const showLateFailure = useLateFailureToast()

  return useMemo(
    () => ({
      ...createModalQuestions(store),

      requestAccount({ manifest, signal, onSuccess, onError, currencyIds, ...wish }) {
        openAssetAndAccount({
          ...wish,
          currencies: currencyIds,
          asker: describeAsker(manifest),
          flow: manifest.name,
          source: getEmbeddedAppPageName(),
          areCurrenciesFiltered: currencyIds !== undefined,
          onSuccess: (account, parentAccount) =>
            onSuccess({ account, ...(parentAccount && { parentAccount }) }),
          onCancel: () => onError(new RequestCancelled('Canceled by user')),
        })
        const getOpening = () => modularDialogParamsSelector(store.getState())
        const opening = getOpening()
        // Long after the answer, the picker may be open for somebody else.
        const close = () => {
          if (getOpening() === opening) store.dispatch(closeDialog())
        }
        signal.addEventListener('abort', close, { once: true })
      },

      afterBroadcast({ manifest, account, mainAccount, operation, isUnanswered, detailsOpened }) {
        const { id: operationId, hash } = operation
        appPayments.next({ appId: manifest.id, accountId: mainAccount.id, hash })
        const texts = isUnanswered ? 'send.lateFailure.maybeSent' : 'platform.flows.broadcast.toast'
        pushToast({
          id: operationId,
          icon: isUnanswered ? 'warning' : 'success',
          title: translate(`${texts}.title`),
          text: translate(`${texts}.text`),
          unanswered: isUnanswered ? hash : undefined,
          callback: () => {
            detailsOpened?.()
            openOperationDetails({
              operationId,
              accountId: mainAccount.id,
              parentId: hasTokenAccountType(account) ? mainAccount.id : undefined,
            })
          },
        })
      },

      onLateRefusal: showLateFailure,
    }),
    [store, openAssetAndAccount, pushToast, showLateFailure],
  )
}

function createModalQuestions(store: AppStore): WalletApiUiHooks {
  return {
    receive({ account, parentAccount, address, onSuccess, onError, ...question }) {
      openModalForApp(store, question, 'MODAL_APP_RECEIVE', {
        account,
        parentAccount,
        onResult: () => onSuccess(address),
        onCancel: onError,
      })
    },

    signMessage({ account, message, options, onSuccess, onError, ...question }) {
      openModalForApp(store, question, 'MODAL_SIGN_MESSAGE', {
        ...options,
        account,
        message,
        onConfirmationHandler: onSuccess,
        onFailHandler: onError,
        onClose: () => onError(new RequestCancelled('Signature interrupted by user')),
      })
    },

    signTransaction({ onSuccess, onError, ...question }) {
      const { account, parentAccount, options, signFlowInfos, manifest } = question
      const { canEditFees, hasFeesProvided } = signFlowInfos
      const open = async () => {
        const transaction = await createTransaction(question)
        openModalForApp(store, question, 'MODAL_SIGN_TRANSACTION', {
          ...options,
          account,
          parentAccount,
          transaction,
          manifestId: manifest.id,
          manifestName: manifest.name,
          location: AnalyticsFlowLocation.genericDAppTransactionSend,
          stepId: canEditFees && !hasFeesProvided ? 'amount' : 'summary',
          onResult: onSuccess,
          onCancel: onError,
        })
      }
      open().catch(error => onError(toError(error)))
    },

    signRawTransaction({ onSuccess, onError, ...question }) {
      const { account, parentAccount, transaction, broadcast, options, manifest } = question
      openModalForApp(store, question, 'MODAL_SIGN_RAW_TRANSACTION', {
        ...options,
        account,
        parentAccount,
        transaction,
        broadcast,
        manifestId: manifest.id,
        manifestName: manifest.name,
        location: AnalyticsFlowLocation.wapiRawTransactionSend,
        onResult: onSuccess,
        onCancel: onError,
      })
    },

    startExchangeDialog({ exchangeType, provider, onSuccess, ...question }) {
      askToStartExchange(
        store,
        { ...question, onSuccess: ({ nonce }) => onSuccess(nonce) },
        { exchangeType, provider },
      )
    },

    completeExchangeDialog({ manifest, signal, onSuccess, onError, ...offer }) {
      openModalForApp(store, { manifest, signal }, 'MODAL_COMPLETE_EXCHANGE', {
        ...offer,
        onResult: onSuccess,
        onCancel: onError,
      })
    },

    chooseDevice({ onSuccess, onError, ...question }) {
      openModalForApp(store, question, 'MODAL_CONNECT_DEVICE', {
        needsConsent: true,
        onResult: ({ device }) => onSuccess(device.deviceId),
        onCancel: reason => onError(toError(reason)),
      })
    },
  }
}

async function createTransaction({ account, parentAccount, signFlowInfos }: TransactionToSign) {
  const bridge = await getAccountBridge(account, parentAccount)
  const started = bridge.createTransaction(getMainAccount(account, parentAccount))
  return bridge.updateTransaction(started, {
    ...signFlowInfos.kovaTx,
    ...(hasTokenAccountType(account) && { subAccountId: account.id }),
  })
}

import { useState } from 'react'
import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useBridgeTransaction } from '#core/transactions/use-bridge-transaction.ts'
import { useSendSigningState } from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import type { SendParams } from '#renderer/screens/send/entry/opening/send-params.ts'
import { startTransaction } from '#renderer/screens/send/flow/root/start-flow.ts'
import { useLatestAccount } from '#renderer/screens/send/flow/root/use-latest-account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useIsSendable } from '../recipient/use-is-sendable.ts'
import type { SendFlow } from './send-steps.ts'

type Options = {
  params: SendParams
  modalName: string
  /** From here on the transaction is the one that the user has agreed to. */
  isAgreed: boolean
  onClose(): void
}

export function useSendDialog({ params, modalName, isAgreed, onClose }: Options): SendFlow {
  const { t } = useTranslation()
  const [maybeRecipient, proposeRecipient] = useState<string>()
  const [maybeAmount, proposeAmount] = useState<BigNumber>()
  const draft = useStartedTransaction(params)
  const { account, parentAccount, transaction, setAccount } = draft
  const { state, actions } = useSendSigningState()
  // After a failure, the next try is another payment.
  useLatestAccount(draft, isAgreed && !state.error)
  const mainAccount = account && getMainAccount(account, parentAccount)

  /** Addresses hold on one network only, and an amount for one currency. */
  function changeAccount(
    next: AccountLike,
    parent?: Account | null,
    recipient = transaction?.recipient,
  ) {
    const isSameNetwork = getMainAccount(next, parent).currency.id === mainAccount?.currency.id
    if (isSameNetwork) proposeRecipient(recipient || undefined)
    const isSameCurrency = account && getAccountCurrency(next).id === getAccountCurrency(account).id
    if (isSameCurrency && transaction?.amount.gt(0)) proposeAmount(transaction.amount)
    setAccount(next, parent)
  }

  return {
    t,
    account,
    parentAccount,
    openedFromAccount: !!params.account,
    transaction,
    status: draft.status,
    bridgePending: draft.bridgePending,
    bridgeError: draft.bridgeError,
    ...state,
    maybeRecipient,
    maybeAmount,
    currencyName: mainAccount?.currency.name,
    modalName,
    onResetMaybeRecipient: () => proposeRecipient(undefined),
    onResetMaybeAmount: () => proposeAmount(undefined),
    onChangeAccount: changeAccount,
    onChangeTransaction: draft.setTransaction,
    updateTransaction: draft.updateTransaction,
    setSigned: isSigned => isSigned && actions.onSigned(),
    onOperationBroadcasted: actions.onOperationBroadcasted,
    onTransactionError: actions.onTransactionError,
    onRetry() {
      draft.renew()
      actions.onRetry()
    },
    onConfirmationHandler: params.onConfirmationHandler,
    onFailHandler: params.onFailHandler,
    closeModal: onClose,
  }
}

/** Begins with what the opener asks for. */
function useStartedTransaction(params: SendParams) {
  const isSendable = useIsSendable()
  const firstAccount = useAppSelector(state => accountsSelector(state).find(isSendable))
  const [{ account, parentAccount }] = useState(() =>
    params.account ? params : { account: firstAccount, parentAccount: undefined },
  )
  const bridge = useAccountBridge(account, parentAccount)
  return useBridgeTransaction(bridge, () => ({
    account,
    parentAccount,
    transaction:
      params.transaction ??
      (account &&
        bridge &&
        startTransaction(bridge, account, {
          parentAccount,
          recipient: params.recipient,
          amount: params.amount?.toFixed(),
          memo: params.memo,
        })),
  }))
}

import { useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useSendFlowState } from '../../flow/flow-context.tsx'
import type { SendMemo } from '../../flow/flow-types.ts'
import type { RecipientSearchResult } from '../search/recipient-search-result.ts'
import { useRecipientSearch } from '../search/use-recipient-search.ts'
import { deriveRecipientViewState } from '../validation/recipient-view-state.ts'
import { useBridgeRecipientValidation } from '../validation/use-bridge-recipient-validation.ts'

/** What the typed text stands for, with the memo that goes there, and what the chain says to both. */
export function useRecipientValidation(
  account: AccountLike,
  parentAccount: Account | null | undefined,
  recipientSupportsDomain: boolean,
) {
  const { state, recipientSearch, uiConfig } = useSendFlowState()
  const { text } = recipientSearch
  const search = useRecipientSearch(text, account, getMainAccount(account, parentAccount))
  const { address, failure, request } = search
  const { memo, setMemoText, setMemoType } = useMemoFor(address, request.memo)
  const validation = useBridgeRecipientValidation({
    recipient: address,
    account,
    parentAccount,
    memo,
    transaction: state.transaction.transaction,
  })

  const { errors, warnings, status } = validation
  const result: RecipientSearchResult = {
    ...search.result,
    bridgeErrors: failure ? { ...errors, recipient: failure } : errors,
    bridgeWarnings: { recipient: warnings.recipient },
    // While another memo is checked, the recipient stays in view.
    isBridgeLoading: validation.isLoading && status === null,
    hasBridgeValidationResult: status !== null,
  }
  const viewState = deriveRecipientViewState({
    result,
    recipientSupportsDomain,
    isLoading: search.isLoading,
    searchValue: text.trim(),
  })
  return {
    address,
    // A request in coins says nothing about tokens.
    amount: account.type === 'Account' ? request.amount : undefined,
    result,
    viewState,
    memo,
    setMemoText,
    setMemoType,
    isLoading: search.isLoading || validation.isLoading,
    memoError: uiConfig.hasMemo ? status?.errors.transaction : undefined,
  }
}

/**
 * A memo belongs to one recipient: with another one's, an exchange would credit a stranger. A
 * payment link may bring it.
 */
function useMemoFor(address: string, requested = '') {
  const { state, uiConfig } = useSendFlowState()
  const { recipient } = state
  const [entry, setEntry] = useState({
    address: recipient?.address,
    requested,
    text: recipient?.memo?.value ?? '',
  })
  // What an exchange wants holds for all its addresses.
  const [type = uiConfig.memoType, setMemoType] = useState(recipient?.memo?.type ?? undefined)
  const isForThis = entry.address === address && entry.requested === requested
  const value = isForThis ? entry.text : requested
  const memo: SendMemo | undefined = uiConfig.hasMemo ? { value, type } : undefined
  const setMemoText = (text: string) => setEntry({ address, requested, text })
  return { memo, setMemoText, setMemoType }
}

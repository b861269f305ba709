import type { SendMemo } from '../../flow/flow-types.ts'
import type { MessageRequest, StatusMessage } from '../../flow/session/flow-session.ts'
import type { RecipientViewState } from '../validation/recipient-view-state.ts'

type Shown = Pick<MessageRequest, 'account' | 'parentAccount'> & {
  searchText: string
  memo: SendMemo | undefined
  recipientType: string | null
  viewState: RecipientViewState
  hasMemoError: boolean
  /** All checks are done. */
  isSettled: boolean
}

/** The problem that the recipient step shows first, for analytics. */
export function buildRecipientMessageRequest(shown: Shown): MessageRequest | null {
  const { account, parentAccount, searchText, memo, recipientType } = shown
  const [first, ...others] = listMessages(shown)
  if (!first) return null
  return {
    account,
    parentAccount,
    step: 'RECIPIENT',
    message: { ...first, suppressedErrors: others.map(({ messageId }) => messageId) },
    metadata: {
      recipientType,
      recipientLength: searchText.length,
      memoLength: memo?.value.length ?? 0,
      memoType: memo?.type ?? null,
    },
  }
}

function listMessages({ viewState, hasMemoError, isSettled }: Shown): StatusMessage[] {
  const { addressValidationErrorType: addressError } = viewState
  const candidates: [boolean, string, StatusMessage['messageType']?][] = [
    [hasMemoError, 'error:transaction'],
    [isSettled && viewState.showAddressValidationError, addressError ?? ''],
    [isSettled && viewState.showBridgeSenderError, 'error:sender'],
    [isSettled && viewState.showSanctionedBanner, 'sanctioned'],
    [isSettled && viewState.showBridgeRecipientError, 'error:recipient'],
    [isSettled && viewState.showBridgeRecipientWarning, 'warning:recipient', 'warning'],
  ]
  return candidates
    .filter(([isShown]) => isShown)
    .map(([, messageId, messageType = 'error']) => ({ messageId, messageType }))
}

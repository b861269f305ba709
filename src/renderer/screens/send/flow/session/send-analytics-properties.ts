import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { SendFlowStep } from '../steps.ts'
import type { MessageRequest } from './flow-session.ts'

export type SendAnalyticsProperties = {
  flow: 'send'
  newSendFlow: boolean
  blockchain: string
  currency: string
  currency_id: string
  source?: string
}

/** What every event of a send says. */
export function buildSendAnalyticsProperties(
  account: AccountLike | null | undefined,
  parentAccount?: Account | null,
  newSendFlow = true,
  source?: string,
): SendAnalyticsProperties {
  return {
    flow: 'send',
    newSendFlow,
    ...describeCurrency(account, parentAccount),
    ...(source && { source }),
  }
}

function describeCurrency(
  account: AccountLike | null | undefined,
  parentAccount: Account | null | undefined,
) {
  if (!account) return { blockchain: '', currency: '', currency_id: '' }
  if (!hasTokenAccountType(account)) {
    const { id, ticker } = account.currency
    return { blockchain: id, currency: ticker, currency_id: id }
  }
  const { token } = account
  const blockchain = parentAccount?.currency.id ?? token.parentCurrencyId
  return { blockchain, currency: token.ticker, currency_id: token.id }
}

/** Says which problem the user was shown. */
export function buildSendMessageEventProperties(flowSessionId: string, request: MessageRequest) {
  const { account, parentAccount, step, message, metadata = {} } = request
  const details = {
    recipient_type: metadata.recipientType,
    recipient_length: metadata.recipientLength,
    memo_length: metadata.memoLength,
    memo_type: metadata.memoType,
  }
  return {
    ...buildSendAnalyticsProperties(account, parentAccount),
    flow_session_id: flowSessionId,
    step,
    message_id: message.messageId,
    message_type: message.messageType,
    suppressed_errors: [...(message.suppressedErrors ?? [])],
    ...Object.fromEntries(Object.entries(details).filter(([, value]) => value != null)),
  }
}

export function buildActiveWarningsProperties(warnings: readonly string[]) {
  return { active_warnings: [...warnings], active_warnings_count: warnings.length }
}

const pageNames: Partial<Record<SendFlowStep, string>> = {
  ADD_CONTACT: 'add contact options',
  ADD_NEW_CONTACT: 'add contact',
  ADD_TO_EXISTING_CONTACT: 'select existing contact',
  CONFIRMATION: 'step confirmation',
  SIGNATURE: 'step device review',
}

/** What analytics call a step. */
export function getSendStepPageName(step: SendFlowStep, isChoosingContactAddress = false): string {
  if (isChoosingContactAddress) return 'select contact address'
  return pageNames[step] ?? `step ${step.toLowerCase().replaceAll('_', ' ')}`
}

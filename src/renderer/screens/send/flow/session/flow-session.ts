import { createContext, use } from 'react'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { SendFlowStep } from '../steps.ts'

/** An error or a warning that a step shows. */
export type StatusMessage = {
  /** "error:" or "warning:" and the field of the status that holds it, or a fixed id. */
  messageId: string
  messageType: 'error' | 'warning'
  /** The ids of the other problems at that moment. */
  suppressedErrors?: readonly string[] | undefined
}

export type MessageMetadata = {
  recipientType?: string | null | undefined
  recipientLength?: number | null | undefined
  memoLength?: number | null | undefined
  memoType?: string | null | undefined
}

export type MessageRequest = {
  account: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  step: SendFlowStep
  message: StatusMessage
  metadata?: MessageMetadata | undefined
}

/** What the steps of one opening of the dialog remember, mostly to tell it to analytics. */
export type FlowSession = {
  /** Sent with every event, as `flow_session_id`. */
  flowSessionId: string
  /** How the recipient was entered: "manual" at first. */
  inputMethod: string
  resultType: string | null
  recipientType: string | null
  savedContactDuringFlow: boolean
  /** The user wants no wallet sync for now, and is not asked again. */
  isSyncPutOff: boolean
  setInputMethod(method: string): void
  setRecipientResolution(resultType: string | null, recipientType: string | null): void
  markContactSaved(): void
  putOffSync(): void
  /** Reports a message, once for each step and id. Steps use `useReportMessage`. */
  trackMessage(request: MessageRequest): void
  scheduleMessage(request: MessageRequest): void
  flushMessage(step: SendFlowStep): void
  clearPendingMessage(step: SendFlowStep): void
  endSession(): void
}

export const FlowSessionContext = createContext<FlowSession | null>(null)

export function useFlowSession(): FlowSession {
  const session = use(FlowSessionContext)
  if (!session) throw new Error('This belongs into a send flow session')
  return session
}

import { trimUnseen } from '#core/display/unseen-marks.ts'
import type { AmountEntry, ReachableStep, RecipientSearch, SendRecipient } from '../flow-types.ts'

export type FlowProgress = {
  recipient: SendRecipient | null
  isRecipientAddressComplete: boolean
  recipientSearch: RecipientSearch
  amountEntry: AmountEntry
  /** The way back, with the current step last. */
  path: readonly ReachableStep[]
}

export type FlowEvent =
  | { type: 'started'; step: ReachableStep; recipient: SendRecipient | null }
  | { type: 'recipient'; recipient: SendRecipient | null }
  | { type: 'search'; changes: Partial<RecipientSearch> }
  | { type: 'address'; isComplete: boolean }
  | { type: 'amount'; changes: Partial<AmountEntry> }
  | { type: 'step'; step: ReachableStep }
  | { type: 'next' }
  | { type: 'back' }

/** The main road. Every other step lies beside it and ends where it was opened. */
const nextSteps: Partial<Record<ReachableStep, ReachableStep>> = {
  BALANCE_TYPE: 'RECIPIENT',
  BALANCE_TYPE_SYNC: 'RECIPIENT',
  RECIPIENT: 'AMOUNT',
  SKIP_MEMO_CONFIRMATION: 'AMOUNT',
  AMOUNT: 'SIGNATURE',
  COIN_CONTROL: 'SIGNATURE',
}

/** From here on the user has agreed to the transaction. These steps end of their own accord. */
export const stepsAfterReview: readonly ReachableStep[] = [
  'SIGNATURE',
  'SPONSORED_RENT_SIGNATURE',
  'SPONSORED_POLLING',
  'SPONSORED_FAILURE',
]

/** Nobody wants to come back to a question that is answered. */
const passedOnce: readonly ReachableStep[] = ['BALANCE_TYPE_SYNC', 'SKIP_MEMO_CONFIRMATION']

export function startProgress(step: ReachableStep, recipient: SendRecipient | null): FlowProgress {
  return {
    recipient,
    isRecipientAddressComplete: false,
    recipientSearch: { text: recipient?.address ?? '', isScannerOpen: false },
    amountEntry: { side: 'crypto' },
    path: [step],
  }
}

export function advanceFlow(
  progress: FlowProgress,
  event: FlowEvent,
  /** Whether to ask before going on to this address without a memo. */
  asksForMemo: (address: string) => boolean = () => false,
): FlowProgress {
  const { recipient, recipientSearch, amountEntry, path } = progress
  switch (event.type) {
    case 'started':
      return startProgress(event.step, event.recipient)
    case 'recipient':
      if (event.recipient) return { ...progress, recipient: event.recipient }
      return { ...startProgress('RECIPIENT', null), amountEntry, path }
    case 'search':
      return { ...progress, recipientSearch: { ...recipientSearch, ...event.changes } }
    case 'address':
      return { ...progress, isRecipientAddressComplete: event.isComplete }
    case 'amount':
      return { ...progress, amountEntry: { ...amountEntry, ...event.changes } }
    case 'step':
      return { ...progress, path: leadTo(path, event.step) }
    case 'back':
      return path.length > 1 ? { ...progress, path: path.slice(0, -1) } : progress
    case 'next': {
      const step = path.at(-1) as ReachableStep
      const next =
        step === 'RECIPIENT' && !hasMemo(recipient) && asksForMemo(recipient?.address ?? '')
          ? 'SKIP_MEMO_CONFIRMATION'
          : nextSteps[step]
      if (next) return { ...progress, path: leadTo(path, next) }
      return stepsAfterReview.includes(step) ? progress : advanceFlow(progress, { type: 'back' })
    }
  }
}

function leadTo(path: readonly ReachableStep[], step: ReachableStep): readonly ReachableStep[] {
  const passed = path.indexOf(step)
  if (passed >= 0) return passed === path.length - 1 ? path : path.slice(0, passed + 1)
  return [...path.filter(step => !passedOnce.includes(step)), step]
}

/** The user's own accounts need none. */
function hasMemo(recipient: SendRecipient | null): boolean {
  const { isOwnAccount, isSelfTransfer, memo } = recipient ?? {}
  return !!isOwnAccount || !!isSelfTransfer || !!trimUnseen(memo?.value ?? '')
}

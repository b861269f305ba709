import type { SendFlowDescriptor } from './currency/send-flow-descriptor.ts'
import { SEND_FLOW_SOURCE } from './steps.ts'

type Opening = {
  recipient?: unknown
  skipRecipientStep?: boolean | undefined
  source?: string | undefined
}

/** Whether the opener has chosen the recipient for the user. */
export function shouldSkipRecipientStep({ recipient, skipRecipientStep }: Opening): boolean {
  return skipRecipientStep === true && typeof recipient === 'string' && recipient.trim() !== ''
}

/** Where a memo may be needed, the user is asked for it. A known contact's address needs none. */
export function shouldSkipToAmountStep(
  opening: Opening,
  descriptor: Pick<SendFlowDescriptor, 'hasMemo'>,
): boolean {
  return (
    shouldSkipRecipientStep(opening) &&
    (opening.source === SEND_FLOW_SOURCE.PAY || !descriptor.hasMemo)
  )
}

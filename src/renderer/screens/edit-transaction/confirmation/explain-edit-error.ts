import { defineError } from '#core/errors/typed-error.ts'
import { explainSendError } from '#renderer/screens/flow-frame/signing/explain-send-error.ts'
import { readHelpPages } from '#renderer/screens/flow-frame/signing/help-pages.ts'

const ReplacementRefused = defineError('ReplacementRefused')
/** The change may be on its way all the same. */
const ReplacementUnanswered = defineError('ReplacementUnanswered')

type Failure = Omit<Parameters<typeof explainSendError>[0], 'signed' | 'urls'>

/** For a change that the device has signed. The first payment exists whatever became of it. */
export function explainEditError(failure: Failure): Error {
  const { error } = failure
  const sending = explainSendError({ ...failure, signed: true, urls: readHelpPages() })
  const isUnanswered = sending.isBroadcastError && sending.maybeSent
  const Kind = isUnanswered ? ReplacementUnanswered : ReplacementRefused
  return new Kind(error.message, {}, { cause: error })
}

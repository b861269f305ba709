import { useRef, useState } from 'react'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { useWhenGone } from '#renderer/shell/modals/use-when-gone.ts'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import type { SignMessageRequest } from '../modals.ts'

export type MessageAnswer = { signature: string } | { error: Error }

/** Whoever asked hears one thing, also when something else closes the dialog. */
export function useMessageAnswer(request: SignMessageRequest) {
  const dispatch = useAppDispatch()
  const isAnswered = useRef(false)
  /** Stays in the dialog: whoever asked hears of it once the user has read it. */
  const [failure, setFailure] = useState<Error>()
  const leave = () => void dispatch(closeModal('MODAL_SIGN_MESSAGE'))

  useWhenGone(() => {
    if (isAnswered.current) return
    if (failure) request.onFailHandler(failure)
    else request.onClose()
  })

  function answer(answer: MessageAnswer) {
    if ('error' in answer && !isErrorNamed(answer.error, 'UserRefusedOnDevice')) {
      setFailure(answer.error)
      return
    }
    isAnswered.current = true
    leave()
    if ('error' in answer) request.onFailHandler(answer.error)
    else request.onConfirmationHandler(answer.signature)
  }

  return { answer, leave, failure, retry: () => setFailure(undefined) }
}

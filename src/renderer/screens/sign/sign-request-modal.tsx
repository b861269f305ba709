import { type ComponentType, useState } from 'react'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type SignRequest = { stepId?: string | undefined; onCancel?(reason: Error): void }

export type SignRequestBodyProps<Request> = {
  stepId: string
  params: Request
  onChangeStepId(stepId: string): void
  /** What the requester hears if the user leaves now. */
  setError(error: Error | undefined): void
  onClose(): void
}

type Props<Request> = {
  name: ModalName
  params: Request
  Body: ComponentType<SignRequestBodyProps<Request>>
}

/** The frame of dialogs that sign something for an embedded app, which hears how it ends. */
export function SignRequestModal<Request extends SignRequest>(props: Props<Request>) {
  const { name, params, Body } = props
  const dispatch = useAppDispatch()
  const [stepId, changeStepId] = useState(params.stepId ?? 'summary')
  const [error, setError] = useState<Error>()

  function close() {
    params.onCancel?.(error ?? new RequestCancelled('Signature interrupted by user'))
    dispatch(closeModal(name))
  }

  return (
    <Modal name={name} centered preventBackdropClick onClose={close}>
      <Body
        stepId={stepId}
        params={params}
        onChangeStepId={changeStepId}
        setError={setError}
        onClose={close}
      />
    </Modal>
  )
}

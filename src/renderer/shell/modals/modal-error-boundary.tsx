import { Component, type ReactNode } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { ErrorModal } from '../dialogs/error-modal.tsx'
import { closeModal, type ModalName } from '../store/modals.slice.ts'
import { useAppDispatch } from '../store/use-store.ts'

type Props = { name: string; data?: unknown; children: ReactNode }

/** A modal that fails must not take the wallet with it. */
export class ModalErrorBoundary extends Component<Props, { error?: Error }> {
  override state: { error?: Error } = {}

  static getDerivedStateFromError(error: unknown) {
    return { error: toError(error) }
  }

  override componentDidCatch(error: unknown) {
    appLogger.critical(error, `${this.props.name} failed`)
  }

  override render() {
    const { error } = this.state
    return error ? <FailedModal {...this.props} error={error} /> : this.props.children
  }
}

function FailedModal({ name, data, error }: Props & { error: Error }) {
  const dispatch = useAppDispatch()
  function close() {
    // Embedded apps wait for an answer.
    const { onCancel } = (data ?? {}) as { onCancel?(reason: Error): void }
    onCancel?.(error)
    dispatch(closeModal(name as ModalName))
  }
  return <ErrorModal isOpened error={error} onClose={close} />
}

import { type ReactNode, Suspense, useState } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { ErrorModal } from './error-modal.tsx'
import { ModalErrorBoundary } from './modal-error-boundary.tsx'

type Props = {
  /** For the logs. */
  name: string
  /** Closes it after an error, which the user has seen by then. */
  onClose(error: Error): void
  children: ReactNode
}

/** A modal that loads when it is first opened, and whose faults leave the page as it is. */
export function GuardedModal({ name, onClose, children }: Props) {
  const [error, setError] = useState<Error>()
  function report(error: Error) {
    appLogger.critical(error, `${name} failed`)
    setError(error)
  }
  if (error) {
    return <ErrorModal isOpened withExportLogs error={error} onClose={() => onClose(error)} />
  }
  return (
    <ModalErrorBoundary onError={report}>
      <Suspense fallback={null}>{children}</Suspense>
    </ModalErrorBoundary>
  )
}

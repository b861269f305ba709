import { Suspense, useState } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { ErrorModal } from '../dialogs/error-modal.tsx'
import { closeModal, type ModalName, modalsSelector } from '../store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '../store/use-store.ts'
import { ModalErrorBoundary } from './modal-error-boundary.tsx'
import { modalRegistry } from './modal-registry.ts'

/** Draws every open modal. Mounted once, beside the screens. */
export function ModalHost() {
  const modals = useAppSelector(modalsSelector)
  return Object.entries(modals).map(
    ([name, modal]) =>
      modal?.isOpened && (
        <OpenModal key={`${name} ${modal.opening}`} name={name} data={modal.data as ModalProps} />
      ),
  )
}

type ModalProps = Record<string, unknown> & { onCancel?(reason: Error): void }

function OpenModal({ name, data }: { name: string; data: ModalProps | undefined }) {
  const [error, setError] = useState<Error>()
  const dispatch = useAppDispatch()
  const Entry = modalRegistry[name]

  function report(error: Error) {
    appLogger.critical(error, `${name} failed`)
    setError(error)
  }

  function close() {
    if (error) data?.onCancel?.(error)
    dispatch(closeModal(name as ModalName))
  }

  if (error) return <ErrorModal isOpened withExportLogs error={error} onClose={close} />
  return (
    Entry && (
      <ModalErrorBoundary onError={report}>
        <Suspense fallback={null}>
          <Entry {...data} />
        </Suspense>
      </ModalErrorBoundary>
    )
  )
}

import { useEffect } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { type Asker, AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { closeModal, type ModalName, modalsSelector } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { GuardedModal } from './guarded-modal.tsx'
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

type ModalProps = Record<string, unknown> & {
  /** The embedded app for which it opened. */
  asker?: Asker
  onCancel?(reason: Error): void
}

function OpenModal({ name, data }: { name: string; data: ModalProps | undefined }) {
  const dispatch = useAppDispatch()
  const Entry = modalRegistry[name]

  function close(error: Error) {
    data?.onCancel?.(error)
    dispatch(closeModal(name as ModalName))
  }

  // Otherwise its opener would wait for ever.
  useEffect(() => {
    if (Entry) return
    appLogger.warn(`no room has the modal ${name}`)
    dispatch(closeModal(name as ModalName))
  }, [Entry, name, dispatch])

  return (
    Entry && (
      <GuardedModal name={name} onClose={close}>
        <AskerProvider asker={data?.asker}>
          <Entry {...data} />
        </AskerProvider>
      </GuardedModal>
    )
  )
}

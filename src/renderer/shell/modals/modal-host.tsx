import { Suspense } from 'react'
import { modalsSelector } from '../store/modals.slice.ts'
import { useAppSelector } from '../store/use-store.ts'
import { ModalErrorBoundary } from './modal-error-boundary.tsx'
import { modalRegistry } from './modal-registry.ts'

/** Draws every open modal. Mounted once, beside the screens. */
export function ModalHost() {
  const modals = useAppSelector(modalsSelector)
  return Object.entries(modals).map(([name, modal]) => {
    const Entry = modal?.isOpened && modalRegistry[name]
    if (!Entry) return null
    return (
      <ModalErrorBoundary key={name} name={name} data={modal.data}>
        <Suspense fallback={null}>
          <Entry {...(modal.data as object)} />
        </Suspense>
      </ModalErrorBoundary>
    )
  })
}

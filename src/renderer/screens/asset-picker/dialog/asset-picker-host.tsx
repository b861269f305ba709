import { lazy, Suspense, useState } from 'react'
import type { ModularDialogParams } from '../../../shell/store/slices/modular-dialog.slice.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'
import { useDismissPicker } from './use-dismiss-picker.ts'

const ModularSelectionDialog = lazy(async () => ({
  default: (await import('./modular-selection-dialog.tsx')).ModularSelectionDialog,
}))

/** Shows the asset picker whenever someone opens it. Mounted once, beside the screens. */
export function AssetPickerHost() {
  const params = useAppSelector(({ modularDialog }) => modularDialog.dialogParams)
  const isOpen = params?.presentation === 'dialog'
  // A closing dialog fades away with what it showed.
  const [shown, show] = useState<ModularDialogParams>()
  if (isOpen && params !== shown) show(params)
  const dismiss = useDismissPicker(shown)
  return (
    shown && (
      <Suspense>
        <ModularSelectionDialog params={shown} isOpen={isOpen} onClose={dismiss} />
      </Suspense>
    )
  )
}

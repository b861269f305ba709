import { lazy, Suspense, useEffect, useState } from 'react'
import {
  type ModularDialogParams,
  setSearchedValue,
} from '../../../shell/store/slices/modular-dialog.slice.ts'
import { useAppDispatch, useAppSelector } from '../../../shell/store/use-store.ts'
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
  useForgottenSearch(params !== null)
  return (
    shown && (
      <Suspense>
        <ModularSelectionDialog params={shown} isOpen={isOpen} onClose={dismiss} />
      </Suspense>
    )
  )
}

const FADE_MILLISECONDS = 300

/** What was searched for last time would hide what the next caller asks for. */
function useForgottenSearch(isOpen: boolean) {
  const dispatch = useAppDispatch()
  useEffect(() => {
    if (isOpen) return
    const timer = setTimeout(() => dispatch(setSearchedValue(undefined)), FADE_MILLISECONDS)
    return () => clearTimeout(timer)
  }, [isOpen, dispatch])
}

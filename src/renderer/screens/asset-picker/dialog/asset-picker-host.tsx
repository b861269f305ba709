import { Suspense, useEffect, useState } from 'react'
import { AskerProvider } from '#design/norva/surfaces/dialog/asker.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  type ModularDialogParams,
  modularDialogParamsSelector,
  setSearchedValue,
} from './modular-dialog.slice.ts'
import { useDismissPicker } from './use-dismiss-picker.ts'

const ModularSelectionDialog = lazyPart(async () => ({
  default: (await import('./modular-selection-dialog.tsx')).ModularSelectionDialog,
}))

/** Shows the asset picker whenever someone opens it. Mounted once, beside the screens. */
export function AssetPickerHost() {
  const params = useAppSelector(modularDialogParamsSelector)
  const isOpen = params?.presentation === 'dialog'
  // A closing dialog fades away with what it showed. One that is opened meanwhile starts afresh.
  const [shown, show] = useState<{ params?: ModularDialogParams; key: number }>({ key: 0 })
  if (isOpen && params !== shown.params) show({ params, key: shown.key + 1 })
  const dismiss = useDismissPicker(shown.params)
  useForgottenSearch(params !== null)
  return (
    shown.params && (
      <Suspense key={shown.key}>
        <AskerProvider asker={shown.params.asker}>
          <ModularSelectionDialog params={shown.params} isOpen={isOpen} onClose={dismiss} />
        </AskerProvider>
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

import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { closeDialog, type ModularDialogParams } from './modular-dialog.slice.ts'

/** Leaves the picker without a choice. Closed first: the caller may open the next dialog. */
export function useDismissPicker(params: ModularDialogParams | undefined) {
  const dispatch = useAppDispatch()
  return () => {
    dispatch(closeDialog())
    params?.onClose?.()
  }
}

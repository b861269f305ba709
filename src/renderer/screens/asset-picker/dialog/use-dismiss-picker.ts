import {
  closeDialog,
  type ModularDialogParams,
} from '#renderer/shell/store/slices/modular-dialog.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** Leaves the picker without a choice. Closed first: the caller may open the next dialog. */
export function useDismissPicker(params: ModularDialogParams | undefined) {
  const dispatch = useAppDispatch()
  return () => {
    dispatch(closeDialog())
    params?.onClose?.()
  }
}

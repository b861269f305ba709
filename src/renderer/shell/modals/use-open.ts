import {
  type ModalArguments,
  type ModalName,
  openModal,
} from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** `onClick={open('MODAL_…', data)}` opens that dialog. */
export function useOpen() {
  const dispatch = useAppDispatch()
  return <Name extends ModalName>(name: Name, ...data: ModalArguments<Name>) =>
    () =>
      void dispatch(openModal(name, ...data))
}

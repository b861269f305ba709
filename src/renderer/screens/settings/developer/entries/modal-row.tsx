import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { ButtonRow } from './button-row.tsx'

type Props = {
  title: string
  desc: string
  button: string
  modal: 'MODAL_BRAZE_TOOLS' | 'MODAL_WALLET_SYNC_DEBUGGER'
}

export function ModalRow({ modal, ...row }: Props) {
  const dispatch = useAppDispatch()
  return <ButtonRow {...row} onClick={() => dispatch(openModal(modal))} />
}

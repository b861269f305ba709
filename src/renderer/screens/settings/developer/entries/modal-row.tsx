import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'

type Props = {
  title: string
  desc: string
  button: string
  modal: 'MODAL_BRAZE_TOOLS' | 'MODAL_WALLET_SYNC_DEBUGGER'
}

export function ModalRow({ title, desc, button, modal }: Props) {
  const dispatch = useAppDispatch()
  return (
    <SettingsSectionRow title={title} desc={desc}>
      <ActionButton
        size="sm"
        appearance="accent"
        aria-label={`${button}: ${title}`}
        onClick={() => dispatch(openModal(modal))}
      >
        {button}
      </ActionButton>
    </SettingsSectionRow>
  )
}

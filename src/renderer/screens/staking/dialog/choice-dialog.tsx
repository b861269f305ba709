import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { type Choice, ChoiceList } from './choice-list.tsx'

type Props = {
  name: ModalName
  title: string
  /** Why little or nothing can be done at present. */
  obstacle?: string | undefined
  /** This dialog is closed by the time that one is chosen. */
  choices: readonly Choice[]
}

export function ChoiceDialog({ name, title, obstacle, choices }: Props) {
  const dispatch = useAppDispatch()
  const closing = choices.map(choice => ({
    ...choice,
    onChoose() {
      dispatch(closeModal(name))
      choice.onChoose()
    },
  }))
  return (
    <Modal
      name={name}
      centered
      render={({ onClose }) => (
        <ModalBody
          title={title}
          onClose={onClose}
          render={() => (
            <>
              {obstacle && <Banner className="mb-8" description={obstacle} />}
              <ChoiceList choices={closing} />
            </>
          )}
        />
      )}
    />
  )
}

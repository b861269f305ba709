import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Lock, UserCheck } from '#design/norva/icons/icon-set.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { ChoiceList } from '#renderer/screens/staking/dialog/choice-list.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

const name = 'MODAL_TEZOS_EARNING_CHOICE'

/** What is delegated stays free; what is staked earns more, and is held back. */
export default function EarningChoiceModal(data: { account: Account; source?: string }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const open = useOpen()
  const ways = [
    {
      way: 'delegate',
      icon: UserCheck,
      onChoose: open('MODAL_DELEGATE', { ...data, stepId: 'summary' }),
    },
    { way: 'stake', icon: Lock, onChoose: open('MODAL_TEZOS_STAKE', data) },
  ]
  return (
    <Modal
      name={name}
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t('tezos.earningChoice.title')}
          onClose={onClose}
          render={() => (
            <ChoiceList
              choices={ways.map(({ way, icon, onChoose }) => ({
                icon,
                title: t(`tezos.earningChoice.${way}.title`),
                description: t(`tezos.earningChoice.${way}.description`),
                testId: `tezos-${way}-choice`,
                onChoose() {
                  dispatch(closeModal(name))
                  onChoose()
                },
              }))}
            />
          )}
        />
      )}
    />
  )
}

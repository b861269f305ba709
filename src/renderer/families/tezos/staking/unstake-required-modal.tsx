import { useTranslation } from '#core/display/use-translation.ts'
import { BriefingDialog } from '#renderer/screens/staking/dialog/briefing-dialog.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import type { ModalData } from '#renderer/shell/store/modals.slice.ts'

const name = 'MODAL_TEZOS_UNSTAKE_REQUIRED'

/** Says why the baker stays as long as something is staked with him. */
export default function UnstakeRequiredModal({ reason, ...data }: ModalData[typeof name]) {
  const { t } = useTranslation()
  const open = useOpen()
  return (
    <BriefingDialog
      name={name}
      title={t('tezos.unstakeRequired.title')}
      nextLabel={t('tezos.staking.contextMenu.unstake')}
      onNext={open('MODAL_TEZOS_UNSTAKE', data)}
    >
      <p className="body-2 text-base">{t(`tezos.unstakeRequired.${reason}`)}</p>
    </BriefingDialog>
  )
}

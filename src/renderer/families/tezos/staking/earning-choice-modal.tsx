import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Lock, UserCheck } from '#design/norva/icons/icon-set.tsx'
import { ChoiceDialog } from '#renderer/screens/staking/dialog/choice-dialog.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

/** What is delegated stays free; what is staked earns more, and is held back. */
export default function EarningChoiceModal(data: { account: Account; source?: string }) {
  const { t } = useTranslation()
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
    <ChoiceDialog
      name="MODAL_TEZOS_EARNING_CHOICE"
      title={t('tezos.earningChoice.title')}
      choices={ways.map(({ way, ...choice }) => ({
        ...choice,
        title: t(`tezos.earningChoice.${way}.title`),
        description: t(`tezos.earningChoice.${way}.description`),
        testId: `tezos-${way}-choice`,
      }))}
    />
  )
}

import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { Button } from '#design/older/buttons/button.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

/** A token has to be accepted before it can arrive. */
export default function ReceiveTokenButton({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const open = useOpen()
  if (account.type !== 'Account') return null
  return (
    <Button
      small
      primary
      onClick={open('MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION', { account, source: 'Account Page' })}
    >
      <Plus size={16} />
      {t('hedera.receiveWithAssociation.title')}
    </Button>
  )
}

import { getHederaResources } from '#coins/hedera/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { ActionSection } from '#renderer/screens/staking/positions/action-section.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

/** Nobody can pay the account in a token that it has not accepted, unless it takes them all. */
export function AcceptTokenSection({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  if (getHederaResources(account)?.isAutoTokenAssociationEnabled) return null
  return (
    <ActionSection
      title={t('hedera.tokens.title')}
      description={t('hedera.tokens.description')}
      icon={Plus}
      action={t('hedera.receiveWithAssociation.title')}
      onClick={open('MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION', { account, source: 'Account Page' })}
    />
  )
}

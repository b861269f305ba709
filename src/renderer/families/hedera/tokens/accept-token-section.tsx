import { getHederaResources } from '#coins/hedera/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

/** Nobody can pay the account in a token that it has not accepted, unless it takes them all. */
export function AcceptTokenSection({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  if (getHederaResources(account)?.isAutoTokenAssociationEnabled) return null
  return (
    <section className="flex items-center gap-16 rounded-md bg-surface p-16">
      <div className="flex-1">
        <h3 className="body-1-semi-bold">{t('hedera.tokens.title')}</h3>
        <p className="body-2 text-muted">{t('hedera.tokens.description')}</p>
      </div>
      <BaseButton
        size="sm"
        appearance="gray"
        icon={Plus}
        onClick={open('MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION', { account, source: 'Account Page' })}
      >
        {t('hedera.receiveWithAssociation.title')}
      </BaseButton>
    </section>
  )
}

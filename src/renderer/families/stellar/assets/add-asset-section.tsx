import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

/** Nobody can pay the account in an asset that it does not accept. */
export default function AddAssetSection({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const open = useOpen()
  if (account.type !== 'Account' || account.balance.isZero()) return null
  return (
    <section className="flex items-center gap-16 rounded-md bg-surface p-16">
      <div className="flex-1">
        <h3 className="body-1-semi-bold">{t('stellar.assets.title')}</h3>
        <p className="body-2 text-muted">{t('stellar.assets.description')}</p>
      </div>
      <BaseButton
        size="sm"
        appearance="gray"
        icon={Plus}
        onClick={open('MODAL_STELLAR_ADD_ASSET', { account, source: 'Account Page' })}
      >
        {t('stellar.addAsset.title')}
      </BaseButton>
    </section>
  )
}

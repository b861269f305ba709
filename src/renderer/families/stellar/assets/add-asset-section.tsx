import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { ActionSection } from '#renderer/screens/staking/positions/action-section.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

/** Nobody can pay the account in an asset that it does not accept. */
export default function AddAssetSection({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const open = useOpen()
  if (account.type !== 'Account' || account.balance.isZero()) return null
  return (
    <ActionSection
      title={t('stellar.assets.title')}
      description={t('stellar.assets.description')}
      icon={Plus}
      action={t('stellar.addAsset.title')}
      onClick={open('MODAL_STELLAR_ADD_ASSET', { account, source: 'Account Page' })}
    />
  )
}

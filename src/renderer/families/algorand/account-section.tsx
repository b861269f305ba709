import { getClaimableRewards } from '#coins/algorand/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { ActionSection } from '#renderer/screens/staking/positions/action-section.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'

/** What the account can do beside sending: accept assets, and claim what it earned long ago. */
export default function AccountSection({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const open = useOpen()
  const unit = useAccountUnit(account)
  const write = useAmountWriter({ disableRounding: true })
  if (account.type !== 'Account' || account.balance.isZero()) return null
  const data = { account, source: 'Account Page' }
  const rewards = getClaimableRewards(account)
  return (
    <>
      {rewards.gt(0) && (
        <ActionSection
          title={t('algorand.rewards.title')}
          description={t('algorand.rewards.description', {
            amount: write(unit, rewards),
          })}
          action={t('algorand.claimRewards.flow.title')}
          onClick={open('MODAL_ALGORAND_CLAIM_REWARDS', data)}
        />
      )}
      <ActionSection
        title={t('algorand.assets.title')}
        description={t('algorand.assets.description')}
        icon={Plus}
        action={t('algorand.optIn.flow.title')}
        onClick={open('MODAL_ALGORAND_OPT_IN', data)}
      />
    </>
  )
}

import { getAlgorandResources } from '#coins/algorand/account.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

/** What the account can do beside sending: accept assets, and claim what it earned long ago. */
export default function AccountSection({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const open = useOpen()
  const unit = useAccountUnit(account)
  const locale = useDisplayLocale()
  if (account.type !== 'Account' || account.balance.isZero()) return null
  const data = { account, source: 'Account Page' }
  const { rewards } = getAlgorandResources(account) ?? {}
  return (
    <>
      {rewards?.gt(0) && (
        <Offer
          title={t('algorand.rewards.title')}
          description={t('algorand.rewards.description', {
            amount: formatCurrencyUnit(unit, rewards, {
              ...{ showCode: true, disableRounding: true, locale },
            }),
          })}
          action={t('algorand.claimRewards.flow.title')}
          onClick={open('MODAL_ALGORAND_CLAIM_REWARDS', data)}
        />
      )}
      <Offer
        title={t('algorand.assets.title')}
        description={t('algorand.assets.description')}
        action={t('algorand.optIn.flow.title')}
        onClick={open('MODAL_ALGORAND_OPT_IN', data)}
      />
    </>
  )
}

type OfferProps = { title: string; description: string; action: string; onClick(): void }

const Offer = ({ title, description, action, onClick }: OfferProps) => (
  <section className="flex items-center gap-16 rounded-md bg-surface p-16">
    <div className="flex-1">
      <h3 className="body-1-semi-bold">{title}</h3>
      <p className="body-2 text-muted">{description}</p>
    </div>
    <BaseButton size="sm" appearance="gray" onClick={onClick}>
      {action}
    </BaseButton>
  </section>
)

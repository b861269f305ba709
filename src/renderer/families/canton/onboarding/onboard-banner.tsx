import { listAwaited } from '#core/accounts/pending-operations.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useFrequentSync } from '../use-frequent-sync.ts'

/** Nobody can pay an account that the network does not have yet. */
export function OnboardBanner({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  const isUnderWay = listAwaited(account).some(({ type }) => type === 'CREATE')
  if (isUnderWay) return <Opening account={account} />
  const texts = `canton.onboarding.${account.operationsCount > 0 ? 'again' : 'new'}`
  return (
    <Banner
      appearance="warning"
      title={t(`${texts}.title`)}
      description={t(`${texts}.description`)}
      data-testid="canton-onboard-banner"
      primaryAction={
        <BaseButton size="sm" onClick={open('MODAL_CANTON_ONBOARD_ACCOUNT', { account })}>
          {t('canton.onboarding.title')}
        </BaseButton>
      }
    />
  )
}

const PAUSE = 3000

/** The user waits for its address. */
function Opening({ account }: { account: Account }) {
  const { t } = useTranslation()
  useFrequentSync(account, PAUSE)
  return (
    <Banner
      title={t('canton.onboarding.pending.title')}
      description={t('canton.onboarding.pending.description')}
    />
  )
}

import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

/** Nobody can pay an account that the network does not have yet. */
export function OnboardBanner({ account, onDone }: { account: Account; onDone?: () => void }) {
  const { t } = useTranslation()
  const open = useOpen()
  const isKnown = account.operationsCount > 0
  const texts = `canton.onboarding.${isKnown ? 'again' : 'new'}`
  return (
    <Banner
      appearance="warning"
      title={t(`${texts}.title`)}
      description={t(`${texts}.description`)}
      data-testid="canton-onboard-banner"
      primaryAction={
        <BaseButton size="sm" onClick={open('MODAL_CANTON_ONBOARD_ACCOUNT', { account, onDone })}>
          {t('canton.onboarding.title')}
        </BaseButton>
      }
    />
  )
}

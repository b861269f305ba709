import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { useDeviceQuickActions } from '#renderer/shell/device-action/use-device-quick-actions.ts'
import { useOpenAddAccount } from '../add-account/use-open-add-account.ts'

export function NoDeviceState() {
  const { t } = useTranslation()
  const { handleConnect, handleBuyDevice } = useDeviceQuickActions()
  return (
    <Invitation texts="portfolio.noDevice">
      <ActionButton onClick={handleConnect}>{t('portfolio.noDevice.connect')}</ActionButton>
      {handleBuyDevice && (
        <ActionButton appearance="gray" onClick={handleBuyDevice}>
          {t('portfolio.noDevice.buy')}
        </ActionButton>
      )}
    </Invitation>
  )
}

export function NoAccountState() {
  const { t } = useTranslation()
  const openAddAccount = useOpenAddAccount()
  return (
    <Invitation texts="portfolio.noAccount">
      <ActionButton icon={Plus} onClick={openAddAccount}>
        {t('portfolio.addAccountCta')}
      </ActionButton>
    </Invitation>
  )
}

function Invitation({ texts, children }: { texts: string; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-start gap-24 py-24">
      <div className="flex flex-col gap-12">
        <h1 className="heading-1-semi-bold text-balance text-base">{t(`${texts}.title`)}</h1>
        <p className="max-w-560 body-1 text-pretty text-muted">{t(`${texts}.description`)}</p>
      </div>
      <div className="flex gap-8">{children}</div>
    </div>
  )
}

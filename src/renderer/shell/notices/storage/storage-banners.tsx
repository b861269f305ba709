import { useEffect, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { withheldCountSelector } from '#renderer/shell/store/application.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** While the disk does not take the last changes. They would be lost if the machine stopped now. */
export function NotStoredBanner() {
  const { t } = useTranslation()
  const [isStored, setStored] = useState(true)
  useEffect(() => getWindowBridge().db.onStored(setStored), [])
  if (isStored) return null
  return (
    <Banner
      role="alert"
      appearance="warning"
      title={t('storage.notStored.title')}
      description={t('storage.notStored.description')}
    />
  )
}

/** Accounts that a newer version stored come back by themselves, those that cannot be read do not. */
export function WithheldAccountsBanner({ isNewer }: { isNewer: boolean }) {
  const { t } = useTranslation()
  const count = useAppSelector(state => withheldCountSelector(state, isNewer))
  if (count === 0) return null
  return (
    <Banner
      appearance={isNewer ? 'info' : 'warning'}
      title={t('storage.withheldAccounts.title', { count })}
      description={t(`storage.withheldAccounts.${isNewer ? 'newer' : 'unreadable'}`)}
    />
  )
}

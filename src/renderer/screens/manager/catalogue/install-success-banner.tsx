import { useState } from 'react'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Close } from '#design/norva/icons/icon-set.tsx'
import { useTransitionPhase } from '#design/older/drawer/use-transition-phase.ts'
import { type AppCatalogueEntry, isAppCurrencySupported } from '#device/manager/app-catalogue.ts'
import type { AppManagerState } from '#device/manager/app-manager-state.ts'
import { AppIcon } from './app-icon.tsx'

type Props = {
  state: AppManagerState
  addAccount(currency: CryptoCurrency): void
  /** A banner that starts so never shows. */
  disabled?: boolean
}

const MILLISECONDS = 800
const ICONS = 3

/** Once the device is done: accounts can be added for the new apps. */
export function InstallSuccessBanner({ state, addAccount, disabled = false }: Props) {
  const { t } = useTranslation()
  const [isDismissed, setDismissed] = useState(disabled)
  const apps = listNews(state)
  const isVisible = apps.length > 0 && !isDismissed
  const phase = useTransitionPhase(isVisible, { enter: MILLISECONDS, exit: MILLISECONDS })
  const shown = useLastShown(apps)
  const last = shown.at(-1)
  if (phase === 'exited' || !last) return null

  function manageAccount() {
    setDismissed(true)
    if (last?.currencyId) addAccount(getCryptoCurrencyById(last.currencyId))
  }
  return (
    <section
      className={cn(
        'sticky bottom-0 z-1 order-last flex items-center gap-16 rounded-md bg-success p-16 shadow-lg transition-opacity',
        isVisible ? 'animate-fade-in' : 'opacity-0',
      )}
      style={{ transitionDuration: `${MILLISECONDS}ms`, animationDuration: `${MILLISECONDS}ms` }}
    >
      <div className="flex w-[130px] shrink-0 justify-center -space-x-10">
        {shown.slice(-ICONS).map(app => (
          <AppIcon key={app.name} app={app} />
        ))}
      </div>
      <div className="flex min-w-0 grow flex-col items-start gap-12">
        <div role="alert">
          <h3 className="body-1-semi-bold text-base">
            {t('manager.applist.installSuccess.title', {
              count: shown.length,
              app: shown.length === 1 ? last.name : undefined,
            })}
          </h3>
        </div>
        <ActionButton size="sm" onClick={manageAccount}>
          {t('manager.applist.installSuccess.manageAccount')}
        </ActionButton>
      </div>
      <IconButton
        appearance="no-background"
        size="xs"
        icon={Close}
        className="self-start"
        aria-label={t('common.close')}
        onClick={() => setDismissed(true)}
      />
    </section>
  )
}

function listNews(state: AppManagerState): AppCatalogueEntry[] {
  const { installQueue, uninstallQueue, recentlyInstalledApps, installed, appByName } = state
  if (installQueue.length > 0 || uninstallQueue.length > 0) return []
  return recentlyInstalledApps
    .filter(name => installed.some(app => app.name === name))
    .flatMap(name => appByName[name] ?? [])
    .filter(isAppCurrencySupported)
}

/** What it fades away with. */
function useLastShown(apps: AppCatalogueEntry[]): AppCatalogueEntry[] {
  const [last, setLast] = useState(apps)
  const isOther = apps.length !== last.length || apps.some((app, index) => app !== last[index])
  if (apps.length > 0 && isOther) setLast(apps)
  return apps.length > 0 ? apps : last
}

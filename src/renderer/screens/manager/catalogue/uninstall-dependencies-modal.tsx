import { useTranslation } from '#core/display/use-translation.ts'
import { SubArrow } from '#design/norva/icons/icon-set.tsx'
import { type AppCatalogueEntry, getIconUrl } from '#device/manager/app-catalogue.ts'
import type { AppManagerAction } from '#device/manager/app-manager-state.ts'
import { ConfirmModal } from '#renderer/shell/dialogs/confirm-modal.tsx'
import { Collapse } from '../pieces/collapse.tsx'
import { AppDependenciesIllustration } from './app-dependencies-illustration.tsx'
import { AppIcon } from './app-icon.tsx'

type Props = {
  app: AppCatalogueEntry | null
  /** Installed apps that need it. */
  dependents: AppCatalogueEntry[]
  dispatch(action: AppManagerAction): void
  onClose(): void
}

/** Whoever removes an app on which others stand removes them too. */
export function UninstallDependenciesModal({ app, dependents, dispatch, onClose }: Props) {
  const { t } = useTranslation()
  if (!app || dependents.length === 0) return null
  const names = { app: app.name }
  return (
    <ConfirmModal
      isOpened
      centered
      isDanger
      analyticsName="ManagerConfirmationUninstallDeps"
      subTitle={
        <span className="flex flex-col items-center gap-16">
          <AppDependenciesIllustration uri={getIconUrl(app.icon)} />
          {t('manager.apps.dependencyUninstall.title', names)}
        </span>
      }
      desc={
        <>
          {t('manager.apps.dependencyUninstall.description', names)}
          <br />
          {t('manager.applist.uninstall.description')}
        </>
      }
      confirmText={t('manager.apps.dependencyUninstall.confirm', names)}
      onConfirm={() => {
        if (app.name) dispatch({ type: 'uninstall', name: app.name })
        onClose()
      }}
      onReject={onClose}
      onClose={onClose}
    >
      <Collapse
        header={
          <span className="body-2-semi-bold text-base">
            {t('manager.apps.dependencyUninstall.showAll')}
          </span>
        }
      >
        <ul className="flex flex-col gap-8 pt-12">
          {[app, ...dependents].map(entry => (
            <li key={entry.name} className="flex items-center gap-8 body-2 text-base">
              <SubArrow size={16} className="text-muted" />
              <AppIcon app={entry} size={24} />
              {entry.name}
            </li>
          ))}
        </ul>
      </Collapse>
    </ConfirmModal>
  )
}

import type { ReactNode } from 'react'
import type { DeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Check, Trash } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import type { AppCatalogueEntry } from '#device/manager/app-catalogue.ts'
import type { AppManagerState } from '#device/manager/app-manager-state.ts'
import { ByteSize } from '../pieces/byte-size.tsx'
import { AppIcon } from './app-icon.tsx'
import { AppProgress } from './app-progress.tsx'

export type AppRowProps = {
  app: AppCatalogueEntry
  state: AppManagerState
  deviceModel: DeviceModel
  firmwareVersion: string
  /** Without it an app that is there cannot be removed here. */
  onUninstall?: ((app: AppCatalogueEntry) => void) | undefined
  onInstall(app: AppCatalogueEntry): void
}

export function AppRow({ app, state, deviceModel, firmwareVersion, ...actions }: AppRowProps) {
  const { t } = useTranslation()
  const installed = state.installed.find(({ name }) => name === app.name)
  return (
    <ListItem data-testid={`app-${app.name}`}>
      <ListItemLeading>
        <AppIcon app={app} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{app.name}</ListItemTitle>
        <ListItemDescription>
          {t('manager.applist.item.version', { version: installed?.version ?? app.version })}
          {' · '}
          <ByteSize value={app.bytes} deviceModel={deviceModel} firmwareVersion={firmwareVersion} />
          {actions.onUninstall && state.appsWithoutData.includes(app.name) && (
            <span className="block text-warning">{t('manager.applist.item.withoutData')}</span>
          )}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <AppActions {...actions} app={app} state={state} installed={installed} />
      </ListItemTrailing>
    </ListItem>
  )
}

type ActionsProps = Pick<AppRowProps, 'app' | 'state' | 'onInstall' | 'onUninstall'> & {
  installed: AppManagerState['installed'][number] | undefined
}

function AppActions({ app, state, installed, onInstall, onUninstall }: ActionsProps): ReactNode {
  const { t } = useTranslation()
  const { name } = app
  const installing = state.installQueue.includes(name)
  const uninstalling = state.uninstallQueue.includes(name)
  if (installing || uninstalling) {
    return (
      <AppProgress
        state={state}
        name={name}
        updating={installing && installed !== undefined && !uninstalling}
        installing={installing}
        uninstalling={uninstalling}
        isCurrent={state.currentAppOp?.name === name}
      />
    )
  }
  if (!installed) {
    return (
      <ActionButton
        size="sm"
        appearance="gray"
        aria-label={t('manager.applist.item.installApp', { name })}
        onClick={() => onInstall(app)}
      >
        {t('manager.applist.item.install')}
      </ActionButton>
    )
  }
  return (
    <>
      {installed.updated ? (
        <span className="flex items-center gap-4 body-3 text-success">
          <Check size={16} />
          {t('manager.applist.item.installed')}
        </span>
      ) : (
        <ActionButton
          size="sm"
          aria-label={t('manager.applist.item.updateApp', { name })}
          onClick={() => onInstall(app)}
        >
          {t('manager.applist.item.update')}
        </ActionButton>
      )}
      {onUninstall && (
        <IconButton
          appearance="no-background"
          size="sm"
          icon={Trash}
          aria-label={t('manager.applist.item.uninstallApp', { name })}
          onClick={() => onUninstall(app)}
        />
      )}
    </>
  )
}

import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Trash } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Button } from '#design/older/buttons/button.tsx'
import type { AppManagerAction, AppManagerState } from '#device/manager/app-manager-state.ts'
import { ConfirmModal } from '#renderer/shell/dialogs/confirm-modal.tsx'

type Props = Pick<AppManagerState, 'uninstallQueue'> & {
  installedApps: AppManagerState['installed']
  dispatch(action: AppManagerAction): void
}

export function UninstallAllButton({ installedApps, uninstallQueue, dispatch }: Props) {
  const { t } = useTranslation()
  const [isAsking, setAsking] = useState(false)
  const close = () => setAsking(false)
  if (installedApps.length === 0 || uninstallQueue.length >= installedApps.length) return null
  return (
    <>
      <Button
        primary
        inverted
        small
        bg="transparent"
        event="Manager Uninstall All"
        onClick={() => setAsking(true)}
      >
        <Trash size={16} />
        {t('manager.applist.uninstall.title')}
      </Button>
      <ConfirmModal
        isDanger
        centered
        analyticsName="ManagerConfirmWipeAll"
        isOpened={isAsking}
        subTitle={
          <span className="flex flex-col items-center gap-16">
            <Spot icon={Trash} appearance="error" size={56} />
            {t('manager.applist.uninstall.subtitle')}
          </span>
        }
        desc={t('manager.applist.uninstall.description')}
        confirmText={t('manager.applist.item.uninstall')}
        onConfirm={() => {
          dispatch({ type: 'wipe' })
          close()
        }}
        onReject={close}
        onClose={close}
      />
    </>
  )
}

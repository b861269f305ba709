import type { ReactNode } from 'react'
import { Trans } from 'react-i18next'
import type { DeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import type { AppStorageDistribution } from '#device/manager/app-storage.ts'
import { ByteSize } from '../pieces/byte-size.tsx'

type Props = {
  deviceModel: DeviceModel
  deviceInfo: Pick<DeviceInfo, 'version'>
  distribution: AppStorageDistribution
  /** The device holds apps that the service does not know. */
  isIncomplete?: boolean
}

export function DeviceStorageSummary(props: Props) {
  const { deviceModel, deviceInfo, distribution, isIncomplete = false } = props
  const { t } = useTranslation()
  const { totalAppsBytes, appsSpaceBytes, apps, freeSpaceBytes, shouldWarnMemory } = distribution
  const inBytes = (value: number) => (
    <ByteSize value={value} deviceModel={deviceModel} firmwareVersion={deviceInfo.version} />
  )
  return (
    <dl className="flex flex-wrap items-start gap-x-32 gap-y-12">
      <Figure label={t('manager.deviceStorage.used')}>{inBytes(totalAppsBytes)}</Figure>
      <Figure label={t('manager.deviceStorage.capacity')}>{inBytes(appsSpaceBytes)}</Figure>
      <Figure label={t('manager.deviceStorage.installed')}>
        {isIncomplete ? '—' : apps.length}
      </Figure>
      <Figure label={t('manager.deviceStorage.free')} isWarning={shouldWarnMemory || isIncomplete}>
        {isIncomplete ? (
          t('manager.deviceStorage.incomplete')
        ) : freeSpaceBytes > 0 ? (
          <Trans
            t={t}
            i18nKey="manager.deviceStorage.freeSpace"
            components={[<span key="size">{inBytes(freeSpaceBytes)}</span>]}
          />
        ) : (
          t('manager.deviceStorage.noFreeSpace')
        )}
      </Figure>
    </dl>
  )
}

type FigureProps = { label: string; isWarning?: boolean; children: ReactNode }

const Figure = ({ label, isWarning, children }: FigureProps) => (
  <div className="flex flex-col gap-4">
    <dt className="body-3 text-muted">{label}</dt>
    <dd
      className={cn(
        'flex items-center gap-4 body-2-semi-bold whitespace-nowrap',
        isWarning ? 'text-warning' : 'text-base',
      )}
    >
      {isWarning && <Warning size={16} />}
      {children}
    </dd>
  </div>
)

import type { ReactNode } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { UiProgressLoader } from '#design/older/kit/elements/ui-loaders.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { formatHashName } from '#device/firmware/firmware-identifier.ts'
import type { FirmwareUpdateContext } from '#device/firmware/firmware-update.ts'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'

type Props = {
  deviceModelId: DeviceModelId
  deviceInfo: DeviceInfo
  firmware: FirmwareUpdateContext
  /** The device shows the firmware and waits for its user. */
  displayedOnDevice: boolean
  hasHash: boolean
  step: string
  /** Of the transfer, from 0 to 1. */
  progress?: number
}

export function FirmwareUpdateProgressView(props: Props) {
  return props.displayedOnDevice ? <Confirmation {...props} /> : <Progress {...props} />
}

function Confirmation({ deviceModelId, deviceInfo, firmware, hasHash }: Props) {
  const { t } = useTranslation()
  return (
    <DevicePrompt modelId={deviceModelId} action="allowManager">
      <Track event="FirmwareUpdateConfirmNewFirwmare" onMount />
      <DeviceBlocker />
      {hasHash ? (
        <code className="flex flex-col gap-4 rounded-md bg-muted px-16 py-12 font-mono body-2 wrap-anywhere text-base">
          {formatHashName(firmware.osu.hash, deviceModelId, deviceInfo).map((group, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the groups of one text
            <span key={index}>{group}</span>
          ))}
        </code>
      ) : (
        <p className="body-1-semi-bold text-base">
          {`V ${deviceInfo.version} → V ${firmware.final.name}`}
        </p>
      )}
      <p className="heading-5-semi-bold text-balance text-base">
        {t('manager.modal.confirmIdentifierText')}
      </p>
    </DevicePrompt>
  )
}

/** By the step of the update. In all others the device prepares itself, or restarts. */
const titles: Record<string, string> = {
  transfer: 'manager.modal.steps.transferringUpdate',
  CLS: 'manager.modal.steps.preparingUpdate',
}

function Progress({ deviceModelId, step, progress = 0 }: Props) {
  const { t } = useTranslation()
  const share = step === 'transfer' ? progress : 0
  const { productName } = getDeviceModel(deviceModelId)
  return (
    <>
      {step === 'transfer' && <DeviceBlocker />}
      <div className="relative size-[60px] shrink-0">
        <UiProgressLoader
          radius={30}
          stroke={8}
          infinite={!share}
          showPercentage={share > 0}
          progress={share * 100}
        />
      </div>
      <Texts title={t(titles[step] ?? 'manager.modal.steps.prepare', { productName })}>
        {t('manager.modal.steps.keepConnected')}
      </Texts>
    </>
  )
}

const Texts = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className="flex flex-col gap-8 text-center">
    <h3 className="heading-5-semi-bold text-balance text-base">{title}</h3>
    <p className="body-2 text-balance text-muted">{children}</p>
  </div>
)

import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { CheckmarkCircle } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { renameDeviceAction } from '#device/tasks/rename-device.ts'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import type { StepViews } from '#renderer/shell/device-action/screens/host/step-views.tsx'
import { AllowManagerView } from '#renderer/shell/device-action/screens/prompts/allow-manager-view.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = {
  device: Device
  /** The present one, or empty. */
  deviceName: string
  deviceInfo: DeviceInfo
  onSetName(name: string): void
}

export const MAX_NAME_LENGTH = 20

/** What of a name the device could not show; nothing when it is good. */
function findNameProblem(name: string): 'empty' | 'characters' | undefined {
  if (!name.trim()) return 'empty'
  return /^[ -~]+$/.test(name) ? undefined : 'characters'
}

export function RenameDeviceDrawer({ deviceName, onSetName }: Props) {
  const { t } = useTranslation()
  // The product's name has spaces that no keyboard writes.
  const present = deviceName.replaceAll('\u00a0', ' ').slice(0, MAX_NAME_LENGTH)
  const [typed, setTyped] = useState(present)
  const [step, setStep] = useState<'form' | 'device' | 'done'>('form')
  const name = typed.trim()
  const problem = findNameProblem(name)

  if (step === 'device') {
    return (
      <RenamingDevice
        name={name}
        onBack={() => setStep('form')}
        onRenamed={() => {
          onSetName(name)
          setStep('done')
        }}
      />
    )
  }
  if (step === 'done') {
    return (
      <StatusContent
        className="p-24"
        preset="spot"
        spotProps={{ icon: CheckmarkCircle, appearance: 'success' }}
        title={t('deviceRename.done', { name })}
        primaryCta={{ label: t('common.close'), onPress: () => setDrawer() }}
      />
    )
  }
  return (
    <form
      className="flex flex-col gap-24 p-24"
      onSubmit={event => {
        event.preventDefault()
        if (!problem) setStep('device')
      }}
    >
      <TextInput
        autoFocus
        label={t('deviceRename.label')}
        value={typed}
        maxLength={MAX_NAME_LENGTH}
        maxCount={MAX_NAME_LENGTH}
        onChange={event => setTyped(event.target.value)}
        {...(problem === 'characters' && {
          status: 'error' as const,
          helperText: t('deviceRename.characters'),
        })}
      />
      <ActionButton type="submit" isFull disabled={problem !== undefined || name === present}>
        {t('common.continue')}
      </ActionButton>
    </form>
  )
}

const views: Partial<StepViews> = {
  allowManager: ({ modelId }) => (
    <>
      <DeviceBlocker />
      <AllowManagerView modelId={modelId} requestType="rename" />
    </>
  ),
}

type RenamingProps = { name: string; onRenamed(): void; onBack(): void }

function RenamingDevice({ name, onRenamed, onBack }: RenamingProps) {
  const { t } = useTranslation()
  const request = { name }
  const status = renameDeviceAction.useHook(useAppSelector(getCurrentDevice), request)
  return (
    <div className="flex grow flex-col items-center justify-center gap-12 pb-24">
      <DeviceActionContent
        status={status}
        request={request}
        payload={renameDeviceAction.mapResult(status)}
        views={views}
        onResult={onRenamed}
      />
      {status.error && (
        <ActionButton appearance="gray" onClick={onBack}>
          {t('common.back')}
        </ActionButton>
      )}
    </div>
  )
}

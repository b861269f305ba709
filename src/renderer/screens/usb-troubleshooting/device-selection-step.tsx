import { useRef } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Support } from '#design/norva/icons/icon-set.tsx'
import { DeviceSelectionList } from '#renderer/screens/onboarding/choice/device-selection-list.tsx'
import { Illustration } from '#renderer/screens/onboarding/pieces/illustration.tsx'
import { useContactSupport } from '#renderer/shell/device-action/screens/errors/use-contact-support.ts'
import { RepairDeviceButton } from './repair-device-button.tsx'

export type TroubleshootingEvent =
  { type: 'PREVIOUS' } | { type: 'DONE'; deviceModel: DeviceModelId }

type Props = { sendEvent(event: TroubleshootingEvent): void; done: boolean }

/** The smallest model may hang in its bootloader, and can be repaired. For the others there is help. */
export function DeviceSelectionStep({ sendEvent, done }: Props) {
  const { t } = useTranslation()
  const repairButton = useRef<HTMLButtonElement>(null)
  if (done) return <NotFixed onPrevious={() => sendEvent({ type: 'PREVIOUS' })} />

  const finish = (deviceModel: DeviceModelId) => sendEvent({ type: 'DONE', deviceModel })
  return (
    <div className="flex flex-col gap-40">
      <h1 className="text-center heading-2-semi-bold text-balance">
        {t('connectTroubleshooting.steps.4.deviceSelection.title')}
      </h1>
      <DeviceSelectionList
        onClick={modelId =>
          modelId === 'pelloA' ? repairButton.current?.click() : finish(modelId)
        }
      />
      <div hidden>
        <RepairDeviceButton
          ref={repairButton}
          disableDescription
          onClose={({ needHelp }) => needHelp && finish('pelloA')}
        />
      </div>
    </div>
  )
}

function NotFixed({ onPrevious }: { onPrevious(): void }) {
  const { t } = useTranslation()
  const contactSupport = useContactSupport()
  const root = 'connectTroubleshooting.steps.4.notFixed'
  return (
    <div className="flex flex-col items-center gap-32 text-center">
      <Illustration icon={Support} size={160} />
      <div className="flex w-480 max-w-full flex-col gap-8">
        <h1 className="heading-2-semi-bold text-balance">{t(`${root}.title`)}</h1>
        <p className="body-1 text-balance text-muted">{t(`${root}.desc`)}</p>
      </div>
      <div className="flex gap-8">
        <ActionButton appearance="gray" onClick={onPrevious}>
          {t(`${root}.cta2`)}
        </ActionButton>
        {contactSupport && <ActionButton onClick={contactSupport}>{t(`${root}.cta`)}</ActionButton>}
      </div>
    </div>
  )
}

import { useState } from 'react'
import { DEVICE_MODEL_IDS, getDeviceModel } from '#core/device-models/device-model.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { VerticalTimeline } from '#design/older/steps/vertical-timeline.tsx'
import { InstallSetOfAppsStep } from '#renderer/screens/sync-onboarding/companion/apps/install-set-of-apps-step.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { ChoiceField } from '../entries/choice-field.tsx'
import { DeveloperPage } from '../entries/developer-page.tsx'

const NO_RESTORE = 'No restore'

export default function OnboardingAppsInstaller() {
  const [round, setRound] = useState(0)
  return (
    <DeveloperPage title="Onboarding apps installer">
      <ActionButton
        size="sm"
        appearance="transparent"
        data-testid="reset-button"
        className="self-start"
        onClick={() => setRound(round + 1)}
      >
        Reset
      </ActionButton>
      <Installer key={round} />
    </DeveloperPage>
  )
}

function Installer() {
  const device = useAppSelector(getCurrentDevice)
  const [restored, setRestored] = useState<string>(NO_RESTORE)
  const [appNames, setAppNames] = useState(['Bitcoin', 'Ethereum', 'Solana'])
  const [isDone, setDone] = useState(false)
  const modelId = DEVICE_MODEL_IDS.find(id => getDeviceModel(id).productName === restored)
  const deviceToRestore = modelId && { modelId, apps: appNames.map(name => ({ name })) }
  return (
    <>
      <div data-testid="input-option-selector" className="self-start">
        <ChoiceField
          isStacked
          label="Device to restore"
          choices={[NO_RESTORE, ...DEVICE_MODEL_IDS.map(id => getDeviceModel(id).productName)]}
          value={restored}
          onChange={setRestored}
        />
      </div>
      {modelId && (
        <TextInput
          label="Apps to restore (capitalized, separated by comma and space)"
          value={appNames.join(', ')}
          onChange={event => setAppNames(event.target.value.split(', '))}
        />
      )}
      <div data-testid="install-set-of-apps-container">
        <VerticalTimeline
          steps={[
            { key: 'seed', status: 'completed', title: 'Seed your device' },
            {
              key: 'apps',
              status: isDone ? 'completed' : 'active',
              title: 'Install default set of apps',
              hasLoader: true,
              renderBody: () => (
                <InstallSetOfAppsStep
                  device={device}
                  deviceToRestore={deviceToRestore}
                  onComplete={() => setDone(true)}
                  onError={() => setDone(false)}
                />
              ),
            },
            {
              key: 'end',
              status: isDone ? 'completed' : 'inactive',
              title: 'Complete onboarding',
            },
          ]}
        />
      </div>
    </>
  )
}

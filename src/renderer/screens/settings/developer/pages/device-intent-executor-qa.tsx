import { useState } from 'react'
import { DeveloperPage } from '../entries/developer-page.tsx'
import {
  ContactsValidationPanel,
  InitializationModePanel,
  Options,
  OrchestrationModePanel,
} from '../intents/mode-panels.tsx'

const modes = {
  Orchestration: OrchestrationModePanel,
  Initialization: InitializationModePanel,
  'Contacts validation': ContactsValidationPanel,
}
type Mode = keyof typeof modes

export default function DeviceIntentExecutorPlayground() {
  const [mode, setMode] = useState<Mode>('Orchestration')
  const Panel = modes[mode]
  return (
    <DeveloperPage
      title="Device Intent Executor playground"
      data-testid="device-intent-executor-dev-screen"
    >
      <p className="body-2 text-muted">
        Exercises the desktop Device Intent Executor dialog with real device connection,
        initialization, and intent jobs.
      </p>
      <Options
        title="Mode"
        options={Object.keys(modes) as Mode[]}
        selected={mode}
        onSelect={setMode}
      />
      <Panel />
    </DeveloperPage>
  )
}

import { type ReactNode, useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { makeIntent } from '#device/intents/device-intent.ts'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import { registerExternalAddressIntent } from '#renderer/screens/contact-pieces/intents/contact-intents.tsx'
import {
  dashboardInput,
  getScenarioPhaseConfig,
  initializationScenarios,
  makeEchoIntent,
  type Phase,
  phases,
} from './playground-phases.ts'
import { RunResults } from './run-results.tsx'
import { useIntentRun } from './use-intent-run.ts'

/** One phase after the other, each with an intent of its own, on the same device. */
export function OrchestrationModePanel() {
  const [phase, setPhase] = useState<Phase | 'idle' | 'completed'>('idle')
  const run = useIntentRun(() => {
    const next = phases[phases.indexOf(phase as Phase) + 1]
    if (next) return begin(next)
    setPhase('completed')
    run.stop()
  })

  function begin(next: Phase) {
    const { extraProps, ...config } = getScenarioPhaseConfig(next)
    setPhase(next)
    run.start({ ...config, intentComponentExtraProps: extraProps })
  }

  return (
    <Panel title="Orchestration mode" text="Goes through all phases, or begins at one of them.">
      <Options
        title="Begin at"
        options={phases}
        selected={phase}
        isDisabled={run.isRunning}
        onSelect={begin}
      />
      <RunResults
        run={run}
        name="orchestration"
        details={{ Phase: phase }}
        onStart={() => begin(phases[0])}
      />
    </Panel>
  )
}

export function InitializationModePanel() {
  const [title, setTitle] = useState(initializationScenarios[0]?.title)
  const run = useIntentRun()
  const scenario = initializationScenarios.find(one => one.title === title)
  if (!scenario) return null
  const { input, inputSummary, initializerConfig } = scenario
  return (
    <Panel
      title="Initialization mode"
      text="Runs the selected initialization scenario and displays the device context passed to the intent job."
    >
      <Options
        title="Scenarios"
        options={initializationScenarios.map(one => one.title)}
        selected={scenario.title}
        isDisabled={run.isRunning}
        onSelect={title => {
          setTitle(title)
          run.clear()
        }}
      />
      <RawValue title="Raw initialization input" value={input} />
      {run.results.jobState !== undefined && (
        <RawValue title="Latest echo job state" value={run.results.jobState} />
      )}
      <RunResults
        run={run}
        name="initialization"
        details={{
          'Selected scenario': scenario.title,
          Input: inputSummary,
          'Initializer config': initializerConfig ? JSON.stringify(initializerConfig) : '-',
        }}
        onStart={() =>
          run.start({
            intent: makeEchoIntent(),
            deviceInitializationInput: input,
            initializerConfig,
            intentComponentExtraProps: {},
          })
        }
      />
    </Panel>
  )
}

/** Nobody's address, always the same. */
const contactInput = {
  contact: { name: 'Playground', deviceCredentials: undefined },
  label: 'Test address',
  address: `0x${'1'.repeat(40)}`,
  chain: { blockchainFamily: 'ethereum', chainId: 1 },
} as const

export function ContactsValidationPanel() {
  const run = useIntentRun()
  return (
    <Panel
      title="Contacts validation"
      text="Runs the Contacts register-external-address intent with deterministic development input."
    >
      <RawValue title="Intent input" value={contactInput} />
      <RunResults
        run={run}
        name="Contacts validation"
        onStart={() =>
          run.start({
            intent: makeIntent(registerExternalAddressIntent, contactInput),
            deviceInitializationInput: dashboardInput,
          })
        }
      />
    </Panel>
  )
}

const Panel = ({ title, text, children }: { title: string; text: string; children: ReactNode }) => (
  <section className="flex flex-col items-start gap-16">
    <h3 className="heading-4-semi-bold">{title}</h3>
    <p className="body-2 text-muted">{text}</p>
    {children}
  </section>
)

type OptionsProps<Option extends string> = {
  title: string
  options: readonly Option[]
  selected: string | undefined
  isDisabled?: boolean
  onSelect(option: NoInfer<Option>): void
}

export const Options = <Option extends string>(props: OptionsProps<Option>) => (
  <fieldset disabled={props.isDisabled} className="flex flex-wrap items-center gap-8">
    <legend className="pb-8 body-3 text-muted">{props.title}</legend>
    {props.options.map(option => (
      <ActionButton
        key={option}
        size="sm"
        appearance={option === props.selected ? 'accent' : 'gray'}
        aria-pressed={option === props.selected}
        disabled={props.isDisabled ?? false}
        onClick={() => props.onSelect(option)}
      >
        {option}
      </ActionButton>
    ))}
  </fieldset>
)

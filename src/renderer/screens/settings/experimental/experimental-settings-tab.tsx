import { useState } from 'react'
import { Trans } from 'react-i18next'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv, isEnvDefault, setEnvValue } from '#core/env/env.ts'
import { useEnv } from '#core/env/use-env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { experimentalValuesSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import { NumberStepper } from '../accounts/number-stepper.tsx'
import { SettingsSectionBody, SettingsSectionRow } from '../rows/settings-section.tsx'
import { SwitchRow } from '../rows/switch-row.tsx'
import { experimentalFeatures } from './experimental-features.ts'
import { PostOnboardingHubTesterRows } from './post-onboarding-tester-rows.tsx'

type FeatureName = (typeof experimentalFeatures)[number]['name']
type RowProps<Name extends FeatureName = FeatureName> = {
  name: Name
  onChange(name: Name, value: unknown): void
}

export function ExperimentalSettingsTab() {
  const change = useExperimentalChange()
  // What was changed stays in the list until the user leaves.
  const [features] = useState(() =>
    experimentalFeatures.filter(feature => !('shadow' in feature) || !isEnvDefault(feature.name)),
  )
  return (
    <div data-e2e="experimental_section_title">
      <TrackPage category="Settings" name="Experimental" />
      <SettingsSectionBody>
        <div className="p-16">
          <Alert type="security">
            <Trans i18nKey="settings.experimental.disclaimer" components={[<strong key="0" />]} />
          </Alert>
        </div>
        {features.map(({ name }) =>
          name === 'FORCE_PROVIDER' ? (
            <ProviderRow key={name} name={name} onChange={change} />
          ) : (
            <FeatureRow key={name} name={name} onChange={change} />
          ),
        )}
        {getEnv('DEBUG_LOTTIE') && <AnimationDebuggerRow />}
        {getEnv('DEBUG_POSTONBOARDINGHUB') && <PostOnboardingHubTesterRows />}
      </SettingsSectionBody>
    </div>
  )
}

/** Also keeps the value for the next start. What was cached under another one may be stale. */
function useExperimentalChange() {
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  return (name: FeatureName, value: unknown) => {
    if (!setEnvValue(name, value)) return
    const experimentalValues = { ...experimentalValuesSelector(getState()), [name]: value }
    dispatch(updateSettings({ experimentalValues, showClearCacheBanner: true }))
  }
}

function FeatureRow({ name, onChange }: RowProps<Exclude<FeatureName, 'FORCE_PROVIDER'>>) {
  const { t } = useTranslation()
  const value = useEnv(name)
  // A text counts as set when it is not empty.
  const write = (isOn: boolean) => (typeof value === 'string' ? (isOn ? '1' : '') : isOn)
  return (
    <SwitchRow
      title={t(`settings.experimental.features.${name}.title`)}
      desc={t(`settings.experimental.features.${name}.description`)}
      isOn={Boolean(value)}
      onChange={isOn => onChange(name, write(isOn))}
    />
  )
}

function ProviderRow({ name, onChange }: RowProps<'FORCE_PROVIDER'>) {
  const { t } = useTranslation()
  const title = t('settings.experimental.features.FORCE_PROVIDER.title')
  return (
    <SettingsSectionRow
      title={title}
      desc={t('settings.experimental.features.FORCE_PROVIDER.description')}
    >
      <NumberStepper
        label={title}
        min={1}
        max={9999}
        value={useEnv(name)}
        onChange={provider => onChange(name, provider)}
      />
    </SettingsSectionRow>
  )
}

function AnimationDebuggerRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <SettingsSectionRow title={t('settings.experimental.features.testAnimations.title')}>
      <ActionButton
        size="sm"
        appearance="accent"
        onClick={() => dispatch(openModal('MODAL_LOTTIE_DEBUGGER'))}
      >
        {t('lottieDebugger.buttonTitle')}
      </ActionButton>
    </SettingsSectionRow>
  )
}

import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { onboardingDateSelector, setOnboardingDate } from '#core/post-onboarding/post-onboarding.ts'
import { useStartPostOnboarding } from '#core/post-onboarding/use-post-onboarding.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SettingsSectionRow } from '../rows/settings-section.tsx'

const models = [
  { id: 'tavro', key: 'testTavroPostonboarding', testId: 'postonboarding-tester-button' },
  { id: 'mirel', key: 'testMirelPostonboarding', testId: 'mirel-postonboarding-tester-button' },
  { id: 'kyra', key: 'testKyraPostonboarding', testId: 'kyra-postonboarding-tester-button' },
] as const

/** For developers: the steps after the onboarding, without one. */
export function PostOnboardingHubTesterRows() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const start = useStartPostOnboarding()
  const label = t('postOnboardingDebugger.buttonTitle')
  const open = (deviceModelId: (typeof models)[number]['id'], mock: boolean) =>
    start({
      deviceModelId,
      mock,
      fallbackIfNoAction: () => void navigate('/'),
      canShowRestova: true,
    })
  return (
    <>
      {models.map(({ id, key, testId }) => (
        <SettingsSectionRow
          key={id}
          title={t(`settings.experimental.features.${key}.title`)}
          desc={t(`settings.experimental.features.${key}.description`)}
        >
          <ActionButton
            size="sm"
            appearance="accent"
            data-testid={testId}
            onClick={() => open(id, true)}
          >
            {`${label} (mock)`}
          </ActionButton>
          <ActionButton size="sm" appearance="accent" onClick={() => open(id, false)}>
            {label}
          </ActionButton>
        </SettingsSectionRow>
      ))}
      <OnboardingDateRow />
    </>
  )
}

function OnboardingDateRow() {
  const dispatch = useAppDispatch()
  const date = useAppSelector(onboardingDateSelector)
  const store = (onboardingDate: Date | null) => dispatch(setOnboardingDate({ onboardingDate }))
  return (
    <SettingsSectionRow title="onboardingDate" desc={`Current: ${date?.toISOString() ?? 'null'}`}>
      <ActionButton size="sm" appearance="accent" onClick={() => store(new Date())}>
        Set to today
      </ActionButton>
      <ActionButton size="sm" appearance="transparent" onClick={() => store(null)}>
        Reset to null
      </ActionButton>
    </SettingsSectionRow>
  )
}

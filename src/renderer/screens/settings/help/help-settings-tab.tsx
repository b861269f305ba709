import { useNavigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature, useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ResetButton } from '#renderer/shell/dialogs/reset-button.tsx'
import { HardResetButton } from '#renderer/shell/lock/hard-reset-button.tsx'
import { useSoftReset } from '#renderer/shell/persistence/resets.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { ExternalLinkRow } from '../rows/external-link-row.tsx'
import { SettingsSectionBody, SettingsSectionRow } from '../rows/settings-section.tsx'
import { NetworkCheckRow } from './network-check-row.tsx'

export function HelpSettingsTab() {
  const { t } = useTranslation()
  const hasChatbot = useFeature('zvkChatbotSupport').enabled
  return (
    <>
      <TrackPage category="Settings" name="Help" />
      <SettingsSectionBody>
        {hasChatbot ? (
          <ExternalLinkRow
            title={t('settings.help.chatbot')}
            desc={t('settings.help.faqDesc')}
            url={getPageUrl('chatbot')}
          />
        ) : (
          <ExternalLinkRow
            dataTestId="talisoSupport"
            title={t('settings.help.faq')}
            desc={t('settings.help.faqDesc')}
            url={getPageUrl('faq')}
          />
        )}
        <ExternalLinkRow
          dataTestId="corvella-link"
          title={t('help.corvella.title')}
          desc={t('help.corvella.desc')}
          url={getPageUrl('corvella')}
        />
        <ExternalLinkRow
          dataTestId="status-link"
          title={t('help.status.title')}
          desc={t('help.status.desc')}
          url={getPageUrl('status')}
        />
        <SettingsSectionRow
          title={t('settings.profile.softResetTitle')}
          desc={t('settings.profile.softResetDesc')}
        >
          <SoftResetButton />
        </SettingsSectionRow>
        <NetworkCheckRow />
        <SettingsSectionRow
          title={t('settings.profile.launchOnboarding')}
          desc={t('settings.profile.launchOnboardingDesc')}
        >
          <LaunchOnboardingButton />
        </SettingsSectionRow>
        <SettingsSectionRow
          title={t('settings.profile.hardResetTitle')}
          desc={t('settings.profile.hardResetDesc')}
        >
          <HardResetButton label={t('common.reset')} />
        </SettingsSectionRow>
      </SettingsSectionBody>
    </>
  )
}

function SoftResetButton() {
  const { t } = useTranslation()
  return (
    <ResetButton
      label={t('settings.profile.softReset')}
      appearance="transparent"
      event="ClearCacheIntent"
      reset={useSoftReset()}
      analyticsName="CleanCache"
      title={t('settings.softResetModal.title')}
      subTitle={t('common.areYouSure')}
      desc={t('settings.softResetModal.desc')}
    />
  )
}

function LaunchOnboardingButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { shouldUseLazyOnboarding } = useWallet40Flags('desktop')
  const path = shouldUseLazyOnboarding ? '/onboarding/select-device' : '/onboarding'
  return (
    <ActionButton size="sm" appearance="transparent" onClick={() => void navigate(path)}>
      {t('common.launch')}
    </ActionButton>
  )
}

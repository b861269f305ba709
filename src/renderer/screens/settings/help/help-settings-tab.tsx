import { useNavigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature, useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ResetButton } from '#renderer/shell/dialogs/reset-button.tsx'
import { HardResetButton } from '#renderer/shell/lock/hard-reset-button.tsx'
import { useSoftReset } from '#renderer/shell/persistence/resets.ts'
import { ExternalLinkRows, type PageLink } from '../rows/external-link-rows.tsx'
import { SettingsSectionBody, SettingsSectionRow } from '../rows/settings-section.tsx'
import { NetworkCheckRow } from './network-check-row.tsx'

const chatbot: PageLink = ['chatbot', 'settings.help.chatbot', 'settings.help.faqDesc']
const faq: PageLink = ['faq', 'settings.help.faq', 'settings.help.faqDesc', 'talisoSupport']
const links: PageLink[] = [
  ['corvella', 'help.corvella.title', 'help.corvella.desc', 'corvella-link'],
  ['serviceStatus', 'help.status.title', 'help.status.desc', 'status-link'],
]

export function HelpSettingsTab() {
  const { t } = useTranslation()
  const hasChatbot = useFeature('zvkChatbotSupport').enabled
  return (
    <>
      <TrackPage category="Settings" name="Help" />
      <SettingsSectionBody>
        <ExternalLinkRows links={[hasChatbot ? chatbot : faq, ...links]} />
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

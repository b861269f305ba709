import { useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { getEnv } from '#core/env/env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { setDeveloperMode } from '#renderer/shell/store/settings/settings.slice.ts'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { ExternalLinkRow } from '../rows/external-link-row.tsx'
import { SettingsSectionBody, SettingsSectionRow } from '../rows/settings-section.tsx'

export function AboutSettingsTab() {
  const { t } = useTranslation()
  return (
    <>
      <TrackPage category="Settings" name="About" />
      <SettingsSectionBody>
        <VersionRow />
        <ExternalLinkRow
          dataTestId="facebook-link"
          title={t('help.facebook.title')}
          desc={t('help.facebook.desc')}
          url={getPageUrl('facebook')}
        />
        <ExternalLinkRow
          dataTestId="twitter-link"
          title={t('help.twitter.title')}
          desc={t('help.twitter.desc')}
          url={getPageUrl('twitter')}
        />
        <ExternalLinkRow
          dataTestId="github-link"
          title={t('help.github.title')}
          desc={t('help.github.desc')}
          url={getPageUrl('github')}
        />
        <ExternalLinkRow
          dataTestId="terms-of-use"
          title={t('settings.help.terms')}
          desc={t('settings.help.termsDesc')}
          url={getPageUrl('terms')}
        />
        <ExternalLinkRow
          dataTestId="privacy-policy"
          title={t('settings.help.privacy')}
          desc={t('settings.help.privacyDesc')}
          url={getPageUrl('privacyPolicy')}
        />
      </SettingsSectionBody>
    </>
  )
}

const CLICKS_TO_UNLOCK = 10

function VersionRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { pushToast } = useToasts()
  const isDeveloper = useAppSelector(developerModeSelector)
  const [clicks, setClicks] = useState(0)

  function count() {
    if (clicks === CLICKS_TO_UNLOCK) return
    setClicks(clicks + 1)
    if (clicks + 1 < CLICKS_TO_UNLOCK || isDeveloper) return
    dispatch(setDeveloperMode(true))
    pushToast({
      id: crypto.randomUUID(),
      type: 'achievement',
      icon: 'info',
      title: t('settings.developer.toast.title'),
      text: t('settings.developer.toast.text'),
    })
  }

  return (
    <SettingsSectionRow
      dataTestId="version-row"
      title={t('settings.help.version')}
      desc={`Taliso Wallet ${getEnv('PLAYWRIGHT_RUN') ? '0.0.0' : APP_VERSION}`}
      onClick={count}
    >
      <ActionButton
        size="sm"
        appearance="transparent"
        onClick={event => {
          event.stopPropagation()
          dispatch(openModal('MODAL_RELEASE_NOTES'))
        }}
      >
        {t('settings.help.releaseNotes')}
      </ActionButton>
    </SettingsSectionRow>
  )
}

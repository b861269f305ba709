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
import { ExternalLinkRows, type PageLink } from '../rows/external-link-rows.tsx'
import { SettingsSectionBody, SettingsSectionRow } from '../rows/settings-section.tsx'

const links: PageLink[] = [
  ['facebook', 'help.facebook.title', 'help.facebook.desc', 'facebook-link'],
  ['twitter', 'help.twitter.title', 'help.twitter.desc', 'twitter-link'],
  ['github', 'help.github.title', 'help.github.desc', 'github-link'],
  ['terms', 'settings.help.terms', 'settings.help.termsDesc', 'terms-of-use'],
  ['privacyPolicy', 'settings.help.privacy', 'settings.help.privacyDesc', 'privacy-policy'],
]

export const AboutSettingsTab = () => (
  <>
    <TrackPage category="Settings" name="About" />
    <SettingsSectionBody>
      <VersionRow />
      <ExternalLinkRows links={links} />
    </SettingsSectionBody>
  </>
)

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

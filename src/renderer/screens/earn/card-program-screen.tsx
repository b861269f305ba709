import { useLocation } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { toAppInputs } from '#renderer/screens/platform/catalogue/app-inputs.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import { WebPlatformPlayer } from '#renderer/screens/platform/player/web-platform-player.tsx'
import { themeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

const topBarConfig = {
  shouldDisplayName: false,
  shouldDisplayInfo: false,
  shouldDisplayClose: false,
  shouldDisplayNavigation: true,
}

/** The app of the payment card. */
export default function CardProgramScreen() {
  const { t } = useTranslation()
  const { getState } = useAppStore()
  const asked = useLocation().state
  const state = getState()
  return (
    <AppById appId="cl-card">
      {manifest => (
        <WebPlatformPlayer
          manifest={manifest}
          inputs={{ theme: themeSelector(state), ...toAppInputs(asked ?? {}, manifest, state) }}
          config={{ topBarConfig: { ...topBarConfig, title: t('earn.cardTitle') } }}
        />
      )}
    </AppById>
  )
}

import type { ComponentProps } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { toAppInputs } from '#renderer/screens/platform/catalogue/app-inputs.ts'
import { AppById } from '#renderer/screens/platform/player/app-by-id.tsx'
import {
  developerModeSelector,
  languageSelector,
  themeSelector,
  userLocaleSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { WebKFBPlayer } from './web-kfb-player.tsx'

type PlayerProps = ComponentProps<typeof WebKFBPlayer>

/** An app that learns the user's settings, and what the page was opened with. */
export const RoutedApp = ({
  appId,
  ...props
}: Omit<PlayerProps, 'manifest'> & { appId: string }) => (
  <AppById appId={appId}>{manifest => <Player manifest={manifest} {...props} />}</AppById>
)

function Player({ manifest, inputs, ...props }: PlayerProps) {
  const { getState } = useAppStore()
  const location = useLocation()
  const [query] = useSearchParams()
  const state = getState()
  const allInputs = {
    ...inputs,
    theme: themeSelector(state),
    ...toAppInputs({ ...location.state }, manifest, state),
    lang: languageSelector(state),
    locale: userLocaleSelector(state),
    devMode: developerModeSelector(state),
    ...toAppInputs(Object.fromEntries(query), manifest, state),
  }
  return <WebKFBPlayer key={location.key} manifest={manifest} inputs={allInputs} {...props} />
}

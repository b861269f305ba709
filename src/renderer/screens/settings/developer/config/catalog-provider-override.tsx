import { useRef, useState } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { fetchKovaAppManifests } from '#wallet-api/manifests/fetch-manifests.ts'
import { useRemoteKovaAppContext } from '#wallet-api/manifests/remote-manifests.tsx'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'
import { ApplyField } from './apply-field.tsx'

const BUILT_IN = 'production'

/** Takes the list of embedded apps from another address. */
export function CatalogProviderOverride() {
  const { t } = useTranslation()
  const { provider, setProvider } = useRemoteKovaAppContext()
  const [isOn, setOn] = useState(provider !== BUILT_IN)
  const catalogue = useTestedAddress(provider === BUILT_IN ? '' : provider)
  const title = t('settings.developer.catalogProvider.title')
  return (
    <SettingsSectionRow
      title={title}
      desc={
        <>
          {t('settings.developer.catalogProvider.desc')}
          {isOn && (
            <ApplyField
              label={title}
              placeholder="https://"
              value={catalogue.address}
              onChange={address => void catalogue.test(address, provider)}
              isTesting={catalogue.isTesting}
              canApply={catalogue.isGood}
              onApply={() => {
                setProvider(catalogue.address)
                catalogue.settle(catalogue.address)
              }}
            />
          )}
        </>
      }
    >
      <Track onUpdate event="CatalogProviderInout" currentProvider={provider} />
      <Switch
        aria-label={title}
        selected={isOn}
        onChange={isOn => {
          setOn(isOn)
          setProvider(BUILT_IN)
          catalogue.settle('')
        }}
      />
    </SettingsSectionRow>
  )
}

/** Whether the address in the field lists any app. Only the answer for the text that is there now counts. */
function useTestedAddress(initially: string) {
  const [state, setState] = useState({ address: initially, isTesting: false, isGood: false })
  const latest = useRef(0)

  function settle(address: string) {
    latest.current++
    setState({ address, isTesting: false, isGood: false })
  }

  async function test(address: string, current: string) {
    settle(address)
    if (!address || address === current) return
    const own = latest.current
    setState({ address, isTesting: true, isGood: false })
    const isGood = await listsApps(address)
    if (own === latest.current) setState({ address, isTesting: false, isGood })
  }

  return { ...state, test, settle }
}

async function listsApps(address: string): Promise<boolean> {
  try {
    return (await fetchKovaAppManifests(address)).length > 0
  } catch {
    return false // no address of a list; the button stays off
  }
}

import { useTranslation } from '#core/display/use-translation.ts'
import { getEnvDefault, setEnv, setEnvValue } from '#core/env/env.ts'
import { useEnv } from '#core/env/use-env.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { reloadPage } from '#renderer/shell/persistence/leave-page.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { SwitchRow } from '../../rows/switch-row.tsx'

let addressBefore = getEnvDefault('TALISO_COUNTERVALUES_API')

/** Prices from the service that is being tested. Without its address there is nothing to switch to. */
export function CountervaluesStagingToggle() {
  const { t } = useTranslation()
  const staging = useEnv('TALISO_COUNTERVALUES_API_STAGING')
  const current = useEnv('TALISO_COUNTERVALUES_API')
  if (!staging) return null

  function change(isOn: boolean) {
    if (isOn) addressBefore = current
    setEnv('TALISO_COUNTERVALUES_API', isOn ? staging : addressBefore)
  }

  return (
    <SwitchRow
      switchTestId="settings-enable-countervalues-staging"
      title={t('settings.developer.countervaluesStaging.title')}
      desc={t('settings.developer.countervaluesStaging.desc')}
      isOn={current === staging}
      onChange={change}
    />
  )
}

const MOCK_SERVER = 'MOCK_SERVER_TRANSPORT'

export function MockServerTransportToggle() {
  const { t } = useTranslation()

  function change(isOn: boolean) {
    setEnvValue(MOCK_SERVER, isOn)
    localStorage.setItem(MOCK_SERVER, isOn ? '1' : '0') // the next page reads it
    void reloadPage()
  }

  return (
    <SwitchRow
      switchTestId="settings-enable-mock-server-transport"
      title={t('settings.developer.mockServer.title')}
      desc={t('settings.developer.mockServer.desc')}
      isOn={useEnv(MOCK_SERVER)}
      onChange={change}
    />
  )
}

const PRODUCTION = 'restova-prod'

export function RestovaDeeplinksEnvironmentToggle() {
  const dispatch = useAppDispatch()
  const flag = useFeature('restovaServicesDesktop')
  const environment = flag.params?.restovaId
  if (!environment) return null

  const useProduction = { ...flag, params: { ...flag.params, restovaId: PRODUCTION } }
  return (
    <SwitchRow
      title="Taliso Restova deeplinks environment"
      desc={`Enable the production mode of the Legacy Restova Feature Flag to have access to prod deeplinks, in dev or staging builds (current env is "${environment}")`}
      isOn={environment === PRODUCTION}
      onChange={isOn =>
        dispatch(
          setOverride({
            key: 'restovaServicesDesktop',
            ...(isOn && { value: useProduction }),
          }),
        )
      }
    />
  )
}

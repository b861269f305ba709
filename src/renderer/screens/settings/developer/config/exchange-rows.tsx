import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { setEnv } from '#core/env/env.ts'
import { useEnv } from '#core/env/use-env.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { setTestProviderInfo } from '#exchange/swap-service/providers.ts'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'
import { SwitchRow } from '../../rows/switch-row.tsx'
import { ApplyField } from './apply-field.tsx'

export function ExchangeDeveloperModeRow() {
  const { t } = useTranslation()
  const isOn = useEnv('MOCK_EXCHANGE_TEST_CONFIG')
  const [typed, setTyped] = useState('')
  const [applied, setApplied] = useState('')
  const title = t('settings.developer.exchangeDeveloperMode.title')
  return (
    <SettingsSectionRow
      title={title}
      desc={
        <>
          {t('settings.developer.exchangeDeveloperMode.desc')}
          {isOn && (
            <ApplyField
              label={title}
              placeholder={t('settings.developer.exchangeDeveloperMode.placeholder')}
              value={typed}
              onChange={setTyped}
              canApply={typed !== '' && typed !== applied}
              onApply={() => {
                setTestProviderInfo(typed)
                setApplied(typed)
              }}
            />
          )}
        </>
      }
    >
      <Switch
        aria-label={title}
        selected={isOn}
        onChange={isOn => {
          setEnv('MOCK_EXCHANGE_TEST_CONFIG', isOn)
          setTyped('')
        }}
      />
    </SettingsSectionRow>
  )
}

export function ExchangeTestPartnerRow() {
  const { t } = useTranslation()
  return (
    <SwitchRow
      title={t('settings.developer.exchangeTestPartnerMode.title')}
      desc={t('settings.developer.exchangeTestPartnerMode.desc')}
      isOn={useEnv('MOCK_EXCHANGE_TEST_PARTNER')}
      onChange={isOn => setEnv('MOCK_EXCHANGE_TEST_PARTNER', isOn)}
    />
  )
}

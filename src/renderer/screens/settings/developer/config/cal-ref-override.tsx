import { useState } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { setEnv } from '#core/env/env.ts'
import { useEnv } from '#core/env/use-env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { prepareCurrency } from '#renderer/shell/sync/bridge-cache.ts'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'
import { ApplyField } from './apply-field.tsx'

/** Reads another state of the crypto-assets list, such as the next release of it. */
export function CalRefOverride() {
  const { t } = useTranslation()
  const current = useEnv('CAL_REF')
  const [isOn, setOn] = useState(current !== '')
  const [typed, setTyped] = useState(current || 'branch:next')
  const title = t('settings.developer.calRef.title')

  function write(reference: string) {
    setEnv('CAL_REF', reference)
    // Its tokens come with the bridge, not with the list.
    prepareCurrency(getCryptoCurrencyById('solana'), { forceUpdate: true }).catch(error =>
      appLogger.warn('the tokens of Solana did not follow the new reference', error),
    )
  }

  return (
    <SettingsSectionRow
      title={title}
      desc={
        <>
          {t('settings.developer.calRef.desc')}
          {isOn && (
            <ApplyField
              label={title}
              testId="custom-cal-ref-input"
              buttonTestId="custom-cal-ref-button"
              value={typed}
              onChange={setTyped}
              canApply={typed !== '' && typed !== current}
              onApply={() => write(typed)}
            />
          )}
        </>
      }
    >
      <Track onUpdate event="CustomCALRefInput" currentBranch={current} />
      <Switch
        aria-label={title}
        selected={isOn}
        onChange={isOn => {
          setOn(isOn)
          write(isOn ? typed : '')
        }}
      />
    </SettingsSectionRow>
  )
}

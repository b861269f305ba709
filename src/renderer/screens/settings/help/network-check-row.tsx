import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  type NetworkTest,
  NetworkTroubleshootTable,
} from '#renderer/screens/settings/help/network-troubleshoot-table.tsx'
import { SettingsSectionRow } from '../rows/settings-section.tsx'
import { askService, listConfiguredServices } from './network-check.ts'

/** Tells which of the services the wallet reaches from here. */
export function NetworkCheckRow() {
  const { t } = useTranslation()
  const [tests, setTests] = useState<NetworkTest[]>([])
  const services = listConfiguredServices()
  const isRunning = tests.some(({ status }) => status === 'running')
  if (services.length === 0) return null

  function check() {
    setTests(
      services.map(({ name }) => ({
        title: name,
        translationKey: `settings.troubleshootNetwork.services.${name}`,
        status: 'running',
      })),
    )
    for (const { name, url } of services) {
      void askService(url).then(result =>
        setTests(tests => tests.map(test => (test.title === name ? { ...test, ...result } : test))),
      )
    }
  }

  return (
    <SettingsSectionRow
      wide={tests.length > 0}
      title={t('settings.troubleshootNetwork.title')}
      desc={
        <>
          {t('settings.troubleshootNetwork.desc')}
          {tests.length > 0 && <NetworkTroubleshootTable state={tests} />}
        </>
      }
    >
      <ActionButton size="sm" appearance="transparent" loading={isRunning} onClick={check}>
        {t('settings.troubleshootNetwork.cta')}
      </ActionButton>
    </SettingsSectionRow>
  )
}

import type { ComponentType } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { SettingsSectionBody } from '../rows/settings-section.tsx'
import { CalRefOverride } from './config/cal-ref-override.tsx'
import { CatalogProviderOverride } from './config/catalog-provider-override.tsx'
import { CoinConfigSection } from './config/coin-config-section.tsx'
import { EmbeddedAppRows } from './config/embedded-app-rows.tsx'
import { ExchangeDeveloperModeRow, ExchangeTestPartnerRow } from './config/exchange-rows.tsx'
import {
  CountervaluesStagingToggle,
  MockServerTransportToggle,
  RestovaDeeplinksEnvironmentToggle,
} from './config/service-toggles.tsx'
import { FeatureFlagsSection } from './flags/feature-flags-section.tsx'

const sections = import.meta.glob<{ Section: ComponentType }>('./sections/*.tsx', { eager: true })

export function DeveloperSettingsTab() {
  return (
    <>
      <TrackPage category="Settings" name="Developer" />
      <SettingsSectionBody>
        <FeatureFlagsSection />
        <CoinConfigSection />
        <CatalogProviderOverride />
        <EmbeddedAppRows />
        <CalRefOverride />
        <CountervaluesStagingToggle />
        <MockServerTransportToggle />
        <ExchangeDeveloperModeRow />
        <ExchangeTestPartnerRow />
        <RestovaDeeplinksEnvironmentToggle />
        {Object.entries(sections).map(([path, { Section }]) => (
          <Section key={path} />
        ))}
      </SettingsSectionBody>
    </>
  )
}

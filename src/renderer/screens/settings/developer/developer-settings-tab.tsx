import { type ComponentType, Suspense } from 'react'
import { useLocation } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { type LoadPart, lazyPart } from '#renderer/shell/loading/lazy-part.ts'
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

/** By the last part of their address, which is their file's name. */
const pages = new Map(
  Object.entries(import.meta.glob<Awaited<ReturnType<LoadPart<object>>>>('./pages/*.tsx')).map(
    ([path, load]) => [path.replace(/^.*\/|\.tsx$/g, ''), lazyPart(load)],
  ),
)

export function DeveloperSettingsTab() {
  const { pathname } = useLocation()
  const Page = pages.get(pathname.split('/').at(-1) ?? '')
  if (Page) {
    return (
      <Suspense>
        <Page />
      </Suspense>
    )
  }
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

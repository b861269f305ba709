import type { Currency } from '#core/currencies/currency.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { useServiceStatus } from '../../host/host.ts'
import type { ServiceIncident } from '../../host/host-types.ts'
import { ErrorBanner } from './error-banner.tsx'

/** The message is the name of the incident, the description its latest news. */
export const ServiceStatusWarning = defineError<{ description: string }>('ServiceStatusWarning')

export type ServiceStatusWarningsProps = {
  currencies: Currency[]
  hideStatusIncidents?: boolean | undefined
}

/** A warning for each open incident that may hold up a payment in these currencies. */
export function ServiceStatusWarnings(props: ServiceStatusWarningsProps) {
  const { currencies, hideStatusIncidents } = props
  const tickers = currencies.map(({ ticker }) => ticker)
  const { incidents } = useServiceStatus({ tickers, entryPoint: 'flow' })
  const affecting = incidents.filter(({ components }) => components.length > 0)
  if (hideStatusIncidents || affecting.length === 0) return null
  return (
    <div>
      {affecting.map(incident => (
        <ErrorBanner key={incident.id} error={toWarning(incident)} warning />
      ))}
    </div>
  )
}

const toWarning = ({ name, incident_updates: [latest] }: ServiceIncident) =>
  new ServiceStatusWarning(name, { description: latest?.body ?? '' })

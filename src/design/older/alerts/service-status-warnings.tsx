import type { Currency } from '#core/currencies/currency.ts'
import { useServiceStatus } from '../../host/host.ts'
import { SafeHtmlLinks } from '../rich-text/safe-html-links.tsx'
import { Alert } from './alert.tsx'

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
      {affecting.map(({ id, name, incident_updates: [latest] }) => (
        <Alert key={id} role="alert" type="warning" title={name} mb={4}>
          <SafeHtmlLinks html={latest?.body} />
        </Alert>
      ))}
    </div>
  )
}

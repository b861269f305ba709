import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { ServiceEntryPointCard } from './service-entry-point-card.tsx'
import { useServicesEntryPoints } from './use-services-entry-points.ts'

export function ServicesEntryPoints() {
  const ways = { perps: useWayTo('/perps'), borrow: useWayTo('/borrow') }
  const services = useServicesEntryPoints().services.filter(service => ways[service])
  if (services.length === 0) return null
  return (
    <div className="flex gap-16">
      {services.map(service => (
        <ServiceEntryPointCard
          key={service}
          service={service}
          onOpenService={opened => ways[opened]?.()}
        />
      ))}
    </div>
  )
}

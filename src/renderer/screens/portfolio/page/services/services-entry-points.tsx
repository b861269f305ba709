import { useNavigate } from 'react-router'
import { hasScreen } from '../../../../shell/root/route-table.ts'
import { ServiceEntryPointCard } from './service-entry-point-card.tsx'
import { useServicesEntryPoints } from './use-services-entry-points.ts'

export function ServicesEntryPoints() {
  const navigate = useNavigate()
  const services = useServicesEntryPoints().services.filter(service => hasScreen(`/${service}`))
  if (services.length === 0) return null
  return (
    <div className="flex gap-16">
      {services.map(service => (
        <ServiceEntryPointCard
          key={service}
          service={service}
          onOpenService={opened => void navigate(`/${opened}`)}
        />
      ))}
    </div>
  )
}

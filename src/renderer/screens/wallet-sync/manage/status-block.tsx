import { useTranslation } from '#core/display/use-translation.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'

const appearances = {
  ready: 'success',
  behind: 'warning',
  unavailable: 'warning',
  error: 'error',
} as const

type Kind = keyof typeof appearances

/** How the sync is. */
export function StatusBlock({ kind }: { kind: Kind }) {
  const { t } = useTranslation()
  return (
    <Banner
      appearance={appearances[kind]}
      title={t(`walletSync.manage.status.${kind}`)}
      description={t(`walletSync.manage.status.${kind}Description`)}
    />
  )
}

/** Why the members cannot be told: a service that is away comes back without the user's help. */
export const getMembersProblem = (error: Error): Kind =>
  isHttpError(error) ? 'unavailable' : 'error'

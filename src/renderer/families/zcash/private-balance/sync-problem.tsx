import { useTranslation } from '#core/display/use-translation.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'

type Props = { error: { name: string; message: string } }

/** Why the private balance could not be read, and what helps. */
export function SyncProblem({ error: { name, message } }: Props) {
  const { t } = useTranslation()
  const isKnown = name === 'ZcashLibraryMissing' || name === 'ServiceNotConfigured'
  const key = isKnown ? name : 'other'
  return (
    <Banner
      appearance="warning"
      data-testid={`zcash-sync-problem-${key}`}
      title={t(`zcash.syncProblem.${key}.title`)}
      description={t(`zcash.syncProblem.${key}.description`, { message })}
    />
  )
}

import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { PageRow } from '../entries/page-row.tsx'

/** The way to the tools that only a variable opens. */
export function Section() {
  const { t } = useTranslation()
  return (
    getEnv('DEVELOPER_TOOLS') && (
      <PageRow
        title={t('settings.developer.tools.title')}
        desc={t('settings.developer.tools.desc')}
        to="/devtools"
      />
    )
  )
}

import { useTranslation } from '#core/display/use-translation.ts'
import { Tag } from '#design/norva/media/tag.tsx'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import type { getInterestRate } from './interest-rate.ts'

/** "4.57% APY" */
export function InterestRateTag(props: ReturnType<typeof getInterestRate>) {
  const { interestRate, interestRatePercentageRounded } = props
  const { t } = useTranslation()
  const writePercent = usePercentWriter()
  if (!interestRate) return null
  const label = t('modularAssetDrawer.interestRate', {
    percentage: writePercent(interestRatePercentageRounded, 0),
    type: interestRate.type,
  })
  return <Tag size="sm" appearance="success" label={label} />
}

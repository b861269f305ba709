import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { FeeSelector, type FeeSelectorModel } from './fee-selector.tsx'
import {
  NetworkFeesRow,
  type SponsoredFeeDisplay,
  type SponsoredNudge,
} from './network-fees-row.tsx'

export type FeeLineProps = {
  feesRowLabel: string
  feesRowValue: string
  feesRowSecondaryValue: string | null
  /** How the fee was chosen. */
  feesRowStrategyLabel: string
  /** Absent where the network leaves no choice. */
  feeSelector: FeeSelectorModel | undefined
  /** What is wrong with the fee. It waits for no other message. */
  feeProblem?: Error | undefined
  sponsoredNudge?: SponsoredNudge | undefined
  sponsoredFee?: SponsoredFeeDisplay | undefined
}

export const FeeLine = (props: FeeLineProps) => (
  <div>
    <NetworkFeesRow
      label={props.feesRowLabel}
      informationIcon={<FeeExplanation />}
      value={props.feesRowValue}
      secondaryValue={props.feesRowSecondaryValue}
      sponsoredNudge={props.sponsoredNudge}
      sponsoredFee={props.sponsoredFee}
    />
    {!props.sponsoredFee && <FeeWarning problem={props.feeProblem} />}
    {props.feeSelector && <FeeSelector {...props.feeSelector} label={props.feesRowStrategyLabel} />}
  </div>
)

function FeeWarning({ problem }: { problem: Error | undefined }) {
  const [title, advice] = [useErrorText(problem), useErrorText(problem, 'description')]
  return (
    problem && (
      <p data-testid="send-fee-problem" className="pb-8 body-3 text-warning">
        {title}
        {advice && <span className="block text-muted">{advice}</span>}
      </p>
    )
  )
}

function FeeExplanation() {
  const { t } = useTranslation()
  return (
    <KitTooltip>
      <KitTooltipTrigger>
        <InteractiveIcon icon={Information} size={16} aria-label={t('newSendFlow.fees.about')} />
      </KitTooltipTrigger>
      <KitTooltipContent>{t('newSendFlow.fees.explanation')}</KitTooltipContent>
    </KitTooltip>
  )
}

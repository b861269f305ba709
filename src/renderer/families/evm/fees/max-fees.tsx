import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Currency, Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { LabelInfoTooltip } from '#design/older/text-pieces/label-info-tooltip.tsx'
import {
  AccountFees,
  type SendAccountFooterProps,
} from '#renderer/screens/classic-send/amount/send-account-footer.tsx'
import { Amount } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'

/** These chains take a price that is found later: nobody pays more than the fee that is shown. */
function MaxFeesLabel() {
  const { t } = useTranslation()
  return (
    <LabelInfoTooltip text={t('send.steps.details.maxFeesInfo')}>
      <span>{t('send.steps.details.maxFees')}</span>
    </LabelInfoTooltip>
  )
}

export const MaxFeesFooter = (props: SendAccountFooterProps) => (
  <AccountFees {...props} label={<MaxFeesLabel />} />
)

type RowProps = {
  feeTooHigh?: Error
  feesUnit: Unit
  estimatedFees: BigNumber
  feesCurrency: Currency
}

export const MaxFeesRow = ({ feeTooHigh, feesUnit, estimatedFees, feesCurrency }: RowProps) => (
  <SummaryRow label={<MaxFeesLabel />}>
    <Amount amount={estimatedFees} unit={feesUnit} currency={feesCurrency} />
    {feeTooHigh && (
      <Text fontSize={2} color="orange">
        <LocalizedErrorText error={feeTooHigh} />
      </Text>
    )}
  </SummaryRow>
)

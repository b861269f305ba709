import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { Tooltip } from '../tooltip/tooltip.tsx'

export type ConfirmTransactionTitleProps = {
  title?: ReactNode
  /** "Approve", or anything else for a signature. */
  typeTransaction?: string | undefined
}

export function ConfirmTransactionTitle({ title, typeTransaction }: ConfirmTransactionTitleProps) {
  const { t } = useTranslation()
  if (title) return title
  return (
    <h3 className="mb-8 heading-5-semi-bold text-balance text-center text-base">
      {t(typeTransaction === 'Approve' ? 'approve.description' : 'sign.description')}
    </h3>
  )
}

export type TransactionConfirmFieldProps = {
  label?: ReactNode
  /** A text key. */
  tooltipKey?: string | undefined
  tooltipArgs?: Record<string, unknown> | undefined
  /** The value. */
  children?: ReactNode
}

/** One of the details to compare with the device's screen. */
export function TransactionConfirmField(props: TransactionConfirmFieldProps) {
  const { label, tooltipKey, tooltipArgs, children } = props
  const { t } = useTranslation()
  return (
    <Box horizontal justifyContent="space-between" gap={16} mb={2}>
      <Text ff="Inter|Medium" color="neutral.c60" fontSize={3} textAlign="start">
        {label}{' '}
        {tooltipKey && (
          <Tooltip content={t(tooltipKey, tooltipArgs)}>
            <StrokeIcons.Information size="XS" />
          </Tooltip>
        )}
      </Text>
      {children}
    </Box>
  )
}

import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import type { OperationType } from '#core/model/operation.ts'
import { ClockIcon } from '../../older/icons/desktop-icons.tsx'
import { UiIcon } from '../../older/kit/elements/ui-icon.tsx'
import { rgba } from '../../older/kit/theme/color-functions.ts'
import { getThemeColor, type ThemeColor } from '../../older/kit/theme/style-properties.ts'
import { Box, type BoxProps } from '../../older/layout/box.tsx'
import { Tooltip } from '../../older/tooltip/tooltip.tsx'
import { operationGlyphs } from './operation-glyphs.ts'

export type OperationStatusIconProps = Omit<BoxProps, 'children' | 'color'> & {
  type: OperationType
  isConfirmed?: boolean | undefined
  hasFailed?: boolean | undefined
  /** The user's colour for gains. */
  marketColor?: ThemeColor | undefined
  withTooltip?: boolean | undefined
}

/** What kind of operation it was, and whether it is done. */
export function OperationStatusIcon(props: OperationStatusIconProps) {
  const { type, isConfirmed, hasFailed, marketColor, withTooltip, ...disc } = props
  const { t } = useTranslation()
  const status = hasFailed ? 'failed' : isConfirmed ? 'confirmed' : 'notConfirmed'
  const label = t(`operationDetails.${status}`)
  const glyph = operationGlyphs[type]
  const isGain = glyph === 'ArrowDown' || glyph === 'Star' // payments in and rewards
  const icon = (
    <Disc
      role="img"
      aria-label={label}
      {...disc}
      $color={hasFailed ? 'alertRed' : isGain ? (marketColor ?? 'positiveGreen') : 'neutral.c80'}
    >
      {glyph && <UiIcon name={glyph} size={12} />}
      {status === 'notConfirmed' && (
        <Badge>
          <ClockIcon size={10} />
        </Badge>
      )}
    </Disc>
  )
  return withTooltip ? <Tooltip content={label}>{icon}</Tooltip> : icon
}

const Disc = styled(Box)<{ $color: ThemeColor }>`
  position: relative;
  flex-shrink: 0;
  align-items: center;
  justify-content: center;
  width: 24px;
  height: 24px;
  border-radius: 50%;
  ${({ theme, $color }) => {
    const color = getThemeColor(theme, $color)
    return { color, backgroundColor: rgba(color, 0.12) }
  }}
`

const Badge = styled.div`
  position: absolute;
  top: -4px;
  right: -4px;
  display: flex;
  padding: 1px;
  border-radius: 50%;
  background: ${({ theme }) => theme.colors.background.card};
  color: ${({ theme }) => theme.colors.neutral.c70};
`

import { memo, type ReactNode } from 'react'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Tooltip } from '../tooltip/tooltip.tsx'

export type LabelInfoTooltipProps = { text?: ReactNode; isWarning?: boolean; children?: ReactNode }

/** A label and a glyph that explains it. */
export const LabelInfoTooltip = memo(
  ({ text, isWarning, children, ...row }: LabelInfoTooltipProps) => (
    <Box {...row} horizontal alignItems="center" flow={1}>
      {children}
      <Tooltip content={text}>
        {isWarning ? <StrokeIcons.Warning size="XS" /> : <StrokeIcons.Information size="XS" />}
      </Tooltip>
    </Box>
  ),
)

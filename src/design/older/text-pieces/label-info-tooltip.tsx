import { memo, type ReactNode } from 'react'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Tooltip } from '../tooltip/tooltip.tsx'

export type LabelInfoTooltipProps = { text?: ReactNode; children?: ReactNode }

/** A label and a glyph that explains it. */
export const LabelInfoTooltip = memo(({ text, children, ...row }: LabelInfoTooltipProps) => (
  <Box {...row} horizontal alignItems="center" flow={1}>
    {children}
    <Tooltip content={text}>
      <StrokeIcons.Information size="XS" />
    </Tooltip>
  </Box>
))

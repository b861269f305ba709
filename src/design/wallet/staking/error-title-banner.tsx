import type { ReactNode } from 'react'
import { StrokeIcons } from '../../older/kit/icons/stroke-icons.ts'
import { Box } from '../../older/layout/box.tsx'

/** Tells at the top of a flow's step what went wrong. */
export const ErrorTitleBanner = ({ title }: { title?: ReactNode }) => (
  <Box
    horizontal
    alignItems="center"
    width="100%"
    borderRadius={1}
    p={3}
    mb={5}
    bg="lightRed"
    color="alertRed"
  >
    <Box mr={3} noShrink>
      <StrokeIcons.Warning size="S" />
    </Box>
    <Box as="span" style={{ display: 'block' }} shrink ff="Inter|SemiBold" fontSize={3}>
      {title}
    </Box>
  </Box>
)

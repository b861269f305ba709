import type { ReactNode } from 'react'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'

export type StableWidthBoldTextProps = {
  ff?: string | undefined
  ffBold?: string | undefined
  isBold?: boolean | undefined
  children?: ReactNode
}

/** As wide as its bold face, so that what stands around it does not move when it turns bold. */
export const StableWidthBoldText = ({
  ff = 'Inter',
  ffBold = 'Inter|SemiBold',
  isBold = false,
  children,
}: StableWidthBoldTextProps) => (
  <Box relative>
    <Text ff={ffBold} opacity={isBold ? 1 : 0} aria-hidden={!isBold}>
      {children}
    </Text>
    {!isBold && (
      <Box sticky alignItems="center" justifyContent="center">
        <Text ff={ff}>{children}</Text>
      </Box>
    )}
  </Box>
)

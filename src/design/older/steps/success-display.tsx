import type { ReactNode } from 'react'
import { IconCheckCircle } from '../icons/desktop-icons.tsx'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'

export type SuccessDisplayProps = {
  title?: ReactNode
  description?: ReactNode
  children?: ReactNode
}

/** How a flow ends well. */
export function SuccessDisplay({ title, description, children }: SuccessDisplayProps) {
  return (
    <Box alignItems="center">
      <Box color="positiveGreen">
        <IconCheckCircle size={43} />
      </Box>
      <Text
        ff="Inter|SemiBold"
        fontSize={5}
        mt={2}
        textAlign="center"
        style={{ overflowWrap: 'anywhere' }}
      >
        {title}
      </Text>
      <Text
        ff="Inter"
        fontSize={4}
        mt={2}
        color="neutral.c80"
        textAlign="center"
        style={{ userSelect: 'text' }}
      >
        {description}
      </Text>
      {children}
    </Box>
  )
}

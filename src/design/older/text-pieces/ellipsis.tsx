import type { ComponentPropsWithRef } from 'react'
import { styled } from 'styled-components'
import { Text } from '../layout/text.tsx'

export type EllipsisProps = ComponentPropsWithRef<typeof Text> & { canSelect?: boolean | undefined }

/** One line of text, cut where its place ends. */
export const Ellipsis = ({ canSelect, ...text }: EllipsisProps) => (
  <Line {...text} $canSelect={canSelect} />
)

const Line = styled(Text)<{ $canSelect?: boolean | undefined }>`
  display: block;
  flex-shrink: 1;
  max-width: 100%;
  overflow: hidden;
  text-overflow: ellipsis;
  white-space: nowrap;
  user-select: ${({ $canSelect }) => ($canSelect ? 'text' : 'none')};
`

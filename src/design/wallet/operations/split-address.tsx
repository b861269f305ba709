import { styled } from 'styled-components'
import type { StyleProperties } from '../../older/kit/theme/style-properties.ts'
import { Box } from '../../older/layout/box.tsx'

export type SplitAddressProps = Pick<StyleProperties, 'color' | 'ff' | 'fontSize'> & {
  value?: string | null | undefined
}

/** An address on one line. Where it is too long, the cut is in its middle. */
export function SplitAddress({ value, ...text }: SplitAddressProps) {
  if (!value) return <Box />
  const [start, end] = splitAddress(value)
  return (
    <Box horizontal {...text}>
      <Start>{start}</Start>
      <End>
        {/* Otherwise a sign at the end of the address would move to its front. */}
        <bdi dir="ltr">{end}</bdi>
      </End>
    </Box>
  )
}

/** A name parts after its first dot, an address after a third of it. */
export function splitAddress(value: string): [start: string, end: string] {
  const length = value.indexOf('.') + 1 || Math.round(value.length / 3)
  return [value.slice(0, length), value.slice(length)]
}

/** An address in a list of operations. */
export const OperationAddress = ({ value }: Pick<SplitAddressProps, 'value'>) => (
  <SplitAddress value={value} color="neutral.c80" ff="Inter" fontSize={3} />
)

const Part = styled.div`
  overflow: hidden;
  font-kerning: none;
  letter-spacing: 0;
`

/** Breaks into a hidden second line, because half a letter may look like another one. */
const Start = styled(Part)`
  max-width: calc(100% - 20px);
  height: 1lh;
  word-break: break-all;
`

/** Laid out from its right end, so that it loses its beginning. */
const End = styled(Part)`
  min-width: 3ex;
  margin-right: -0.6ex; /* the indent must not move the end of the line */
  direction: rtl;
  text-indent: 0.6ex;
  text-overflow: ellipsis;
  white-space: nowrap;
`

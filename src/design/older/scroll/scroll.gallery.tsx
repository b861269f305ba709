import { useRef, useState } from 'react'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { StyledLink } from '../text-pieces/links.tsx'
import { ModalContent, ModalFooter } from './modal-content.tsx'
import { PageScrollContainer } from './page-scroll-container.tsx'
import { SectionSeparator } from './section-separator.tsx'

const Lines = ({ count }: { count: number }) => (
  <>
    <StyledLink href="#line">A link in the content</StyledLink>
    {Array.from({ length: count }, (_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the lines never change places
      <Text key={index} style={{ display: 'block' }}>
        {index + 1}. A line of the content
      </Text>
    ))}
  </>
)

export function ModalParts() {
  const [height, setHeight] = useState(240)
  return (
    <>
      <Box horizontal gap={24}>
        <ModalPart name="long" lines={20} height={height} />
        <ModalPart name="short" lines={3} height={height} />
        <ModalPart name="clipped" lines={20} height={height} noScroll />
      </Box>
      <button type="button" data-testid="shrink" onClick={() => setHeight(140)}>
        Shrink
      </button>
    </>
  )
}

type ModalPartProps = { name: string; lines: number; height: number; noScroll?: boolean }

function ModalPart({ name, lines, height, noScroll }: ModalPartProps) {
  const ref = useRef<HTMLDivElement>(null)
  return (
    <Box width={300} height={height} bg="background.card" data-testid={name}>
      <ModalContent ref={ref} noScroll={noScroll}>
        <Lines count={lines} />
      </ModalContent>
      <ModalFooter>
        {lines > 5 && <button type="button">Back</button>}
        <button type="button">Continue</button>
      </ModalFooter>
    </Box>
  )
}

export const Page = () => (
  <Box width={480} height={280} bg="background.card">
    <PageScrollContainer withHint>
      <Lines count={10} />
      <SectionSeparator />
      <Lines count={10} />
    </PageScrollContainer>
  </Box>
)

import { type ReactNode, useState } from 'react'
import { Box, Card, TabbableBox } from './box.tsx'
import { GradientFrame } from './gradient-frame.tsx'
import { Text } from './text.tsx'

const Brick = ({ children, ...box }: { children?: ReactNode; [property: string]: unknown }) => (
  <Box bg="primary.c20" px={3} py={2} borderRadius={1} {...box}>
    <Text fontSize={3}>{children}</Text>
  </Box>
)

export const Boxes = () => (
  <Box flow={4}>
    <Box horizontal flow={2} data-testid="row">
      <Brick>one</Brick>
      <Brick>two</Brick>
      <Brick ml={6}>own margin</Brick>
      <Brick grow>grows</Brick>
    </Box>
    <Box flow={2} flexDirection="row" display="block" data-testid="column">
      <Brick>above</Brick>
      <Brick>below</Brick>
    </Box>
    <Box relative height={64} bg="neutral.c30">
      <Box sticky alignItems="center" justifyContent="center" data-testid="cover">
        <Text fontSize={3}>sticky</Text>
      </Box>
    </Box>
  </Box>
)

export const Cards = () => (
  <Box horizontal gap={24} p={5} bg="background.default">
    <Card p={5} grow>
      <Text fontSize={4}>Without a title</Text>
    </Card>
    <Card title="Title" p={5}>
      <Text fontSize={4}>Below its title</Text>
    </Card>
  </Box>
)

export const Gradients = () => (
  <Box horizontal gap={24}>
    {[0, 90].map(deg => (
      <GradientFrame key={deg} deg={deg}>
        <Box p={5}>
          <Text fontSize={4}>A frame that fades</Text>
        </Box>
      </GradientFrame>
    ))}
  </Box>
)

export function Tabbables() {
  const [presses, setPresses] = useState(0)
  const press = () => setPresses(presses + 1)
  return (
    <Box horizontal gap={16} alignItems="center">
      <TabbableBox p={3} borderRadius={1} bg="neutral.c30" onClick={press} data-testid="press">
        <Text fontSize={4}>Press</Text>
      </TabbableBox>
      <TabbableBox p={3} borderRadius={1} bg="neutral.c30" onClick={press} unstyled>
        <Text fontSize={4}>Without ring</Text>
      </TabbableBox>
      <TabbableBox p={3} borderRadius={1} bg="neutral.c30" onClick={press} disabled>
        <Text fontSize={4} color="neutral.c50">
          Disabled
        </Text>
      </TabbableBox>
      <TabbableBox
        p={3}
        horizontal
        gap={8}
        borderRadius={1}
        bg="neutral.c30"
        onClick={press}
        role="group"
      >
        <Text fontSize={4}>With a button</Text>
        <button
          type="button"
          onClick={event => {
            event.stopPropagation()
            setPresses(presses + 10)
          }}
        >
          +10
        </button>
      </TabbableBox>
      <Text fontSize={4} data-testid="presses">
        {presses}
      </Text>
    </Box>
  )
}

export const Texts = () => (
  <Box flow={2}>
    <Text ff="Inter|SemiBold" fontSize={6}>
      Inter SemiBold
    </Text>
    <Text fontSize={4} uppercase>
      upper case
    </Text>
    <Text fontSize={4} uppercase textTransform="none">
      as it stands
    </Text>
    <Text ff="Virez|Medium" fontSize={4} color="neutral.c70">
      bc1q 0123456789
    </Text>
  </Box>
)

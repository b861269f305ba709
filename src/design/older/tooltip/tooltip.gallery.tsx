import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { Tooltip } from './tooltip.tsx'

export const Tooltips = () => (
  <Box horizontal gap={40} p={10} alignItems="center">
    <Tooltip content="Above the text">
      <Text data-testid="above">above</Text>
    </Tooltip>
    <Tooltip content="To its right, as long as it is hovered" placement="right" hideOnClick={false}>
      <Text data-testid="right">right</Text>
    </Tooltip>
    <Tooltip content="Something is wrong" tooltipBg="error-strong" placement="bottom">
      <Text data-testid="error">error</Text>
    </Tooltip>
    <Tooltip content="No arrow, after half a second" arrow={false} delay={500}>
      <Text data-testid="late">late</Text>
    </Tooltip>
    <Tooltip content="At the pointer" followCursor>
      <Text data-testid="follow">follows</Text>
    </Tooltip>
    <Tooltip content="Never seen" enabled={false}>
      <Text data-testid="disabled">disabled</Text>
    </Tooltip>
    <Tooltip content="By keyboard too">
      <button type="button" data-testid="button">
        button
      </button>
    </Tooltip>
  </Box>
)

export const LongAnchor = () => (
  <Box horizontal width={160} p={4} bg="neutral.c20">
    <Tooltip content="An anchor that is cut where its parent ends">
      <Text
        data-testid="long"
        style={{ overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' }}
      >
        An anchor that is cut where its parent ends
      </Text>
    </Tooltip>
  </Box>
)

import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { VerticalTimeline } from './vertical-timeline.tsx'

const body = () => (
  <Text fontSize={4} color="neutral.c70">
    Two of five apps are on the device.
  </Text>
)

export const Timeline = () => (
  <Box maxWidth="400px">
    <VerticalTimeline
      steps={[
        { key: 'seed', status: 'completed', title: 'Seed your device' },
        { key: 'apps', status: 'active', title: 'Install apps', hasLoader: true, renderBody: body },
        { key: 'end', status: 'inactive', title: 'Finish' },
      ]}
    />
  </Box>
)

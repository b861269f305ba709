import type { ReactNode } from 'react'
import * as fillIcons from '../kit/icons/fill-icons.tsx'
import { type StrokeIconSize, strokeIconSizes } from '../kit/icons/stroke-icon.tsx'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import * as desktopIcons from './desktop-icons.tsx'

export const Stroke = () => (
  <Grid>
    {Object.entries(StrokeIcons).map(([name, Icon]) => (
      <Named key={name} name={name}>
        {(Object.keys(strokeIconSizes) as StrokeIconSize[]).map(size => (
          <Icon key={size} size={size} />
        ))}
      </Named>
    ))}
  </Grid>
)

export const Colors = () => (
  <Box horizontal gap={16}>
    <StrokeIcons.CheckmarkCircleFill size="L" color="success.c70" />
    <StrokeIcons.Warning size="L" color="warning.c70" />
    <StrokeIcons.BellNotification size="L" color="primary.c80" />
    <StrokeIcons.ShieldCheckBadge size="L" />
    <StrokeIcons.DeviceWithLetter size="L" />
  </Box>
)

const { createFillIcon: _, ...fills } = fillIcons

export const FillAndDesktop = () => (
  <Grid>
    {Object.entries({ ...fills, ...desktopIcons }).map(([name, Icon]) => (
      <Named key={name} name={name}>
        <Icon size={16} />
        <Icon size={40} />
      </Named>
    ))}
  </Grid>
)

const Grid = ({ children }: { children: ReactNode }) => (
  <div
    style={{
      display: 'grid',
      gap: 16,
      gridTemplateColumns: 'repeat(auto-fill, minmax(144px, 1fr))',
    }}
  >
    {children}
  </div>
)

const Named = ({ name, children }: { name: string; children: ReactNode }) => (
  <Box flow={1} color="neutral.c100">
    <Box horizontal alignItems="flex-end" gap={8}>
      {children}
    </Box>
    <Text fontSize={1} color="neutral.c70">
      {name}
    </Text>
  </Box>
)

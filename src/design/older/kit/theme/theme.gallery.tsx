import { Box } from '../../layout/box.tsx'
import { Text } from '../../layout/text.tsx'
import { palettes, type ThemeColorKey } from './palettes.ts'
import { UiInvertedThemeProvider, useTheme } from './theme-providers.tsx'

export function Palette() {
  const { colors } = useTheme()
  return (
    <Box flow={3}>
      {Object.entries(palettes.light).map(([group, steps]) => (
        <Box key={group} horizontal gap={8}>
          <Text width={112} fontSize={2} color="neutral.c70">
            {group}
          </Text>
          {Object.keys(steps).map(step => (
            <Swatch key={step} name={step} color={`${group}.${step}` as ThemeColorKey} />
          ))}
        </Box>
      ))}
      <Box horizontal gap={8} style={{ flexWrap: 'wrap' }}>
        {Object.entries(colors)
          .filter(([, color]) => typeof color === 'string')
          .map(([name]) => (
            <Swatch key={name} name={name} color={name} />
          ))}
      </Box>
    </Box>
  )
}

const Swatch = ({ name, color }: { name: string; color: string }) => (
  <Box width={72} flow={1}>
    <Box height={32} borderRadius={1} bg={color} border="1px solid" borderColor="neutral.c40" />
    <Text fontSize={0} color="neutral.c70" style={{ overflowWrap: 'anywhere' }}>
      {name}
    </Text>
  </Box>
)

const backgrounds = ['background.default', 'background.card'] as const
const textColors = [
  ...(['neutral.c60', 'neutral.c70', 'neutral.c80', 'neutral.c100', 'primary.c80'] as const),
  ...(['success.c50', 'warning.c70', 'error.c50', 'twitter'] as const),
]

export const TextOnBackgrounds = () =>
  backgrounds.map(background => (
    <Box key={background} horizontal gap={16} p={4} bg={background}>
      {textColors.map(color => (
        <Text key={color} color={color} fontSize={4} ff="Inter|Medium">
          {color}
        </Text>
      ))}
    </Box>
  ))

export function Scales() {
  const { space, radii, fontSizes } = useTheme()
  return (
    <Box flow={5}>
      <Box horizontal gap={16} alignItems="baseline">
        {fontSizes.map((size, step) => (
          <Text key={size} fontSize={step}>
            {step}: {size}
          </Text>
        ))}
      </Box>
      <Box horizontal gap={16} alignItems="flex-end">
        {space.map((size, step) => (
          <Box key={size} alignItems="center" flow={1}>
            <Box width={size} height={size} bg="primary.c40" />
            <Text fontSize={2}>{step}</Text>
          </Box>
        ))}
      </Box>
      <Box horizontal gap={16}>
        {radii.map((radius, step) => (
          <Box key={radius} p={4} borderRadius={step} border="1px solid" borderColor="neutral.c60">
            <Text fontSize={2}>{step}</Text>
          </Box>
        ))}
      </Box>
    </Box>
  )
}

export const Inverted = () => (
  <UiInvertedThemeProvider>
    <Box p={4} bg="background.card" borderRadius={1}>
      <Text color="neutral.c100">The other scheme</Text>
    </Box>
  </UiInvertedThemeProvider>
)

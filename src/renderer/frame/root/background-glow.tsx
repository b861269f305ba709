import { useTheme } from '#design/norva/foundations/theme-provider.tsx'

const LIGHT = '#7469c91f'
/** By the first word of the route. */
const DARK: Record<string, string> = {
  '': '#7469c947',
  market: '#2f9e6b3d',
  swap: '#3a7bd53d',
  earn: '#c98b2f3d',
  card: '#b04fa53d',
}

/** A little colour in the corner of the canvas, by which the main rooms differ. */
export function BackgroundGlow({ pathname }: { pathname: string }) {
  const { colorScheme } = useTheme()
  const color = DARK[pathname.split('/')[1] ?? '']
  if (!color) return null
  const shown = colorScheme === 'light' ? LIGHT : color
  return (
    <div
      aria-hidden="true"
      className="pointer-events-none absolute inset-0"
      style={{ background: `radial-gradient(460px 285px at 0 0, ${shown}, transparent)` }}
    />
  )
}

import { useTheme } from '../../older/kit/theme/theme-providers.tsx'
import { palette, type Scheme } from '../../palette.ts'

/** Of the line drawings of devices. */
type FrameColors = {
  /** Outlines and buttons. */
  stroke: string
  /** The body of the device. */
  frame: string
  errorFrame: string
  errorStroke: string
  /** The turning cover and the disc that it turns on. */
  swivel: string
  /** The ring around a screen or a pivot. */
  screenStroke: string
}

const frameColors: Record<Scheme, FrameColors> = {
  light: getFrameColors('light'),
  dark: getFrameColors('dark'),
}

function getFrameColors(scheme: Scheme): FrameColors {
  const { grey, purple, red } = palette[scheme]
  return {
    stroke: grey[800],
    frame: grey[100],
    errorFrame: red['050'],
    errorStroke: red[500],
    swivel: purple[200],
    screenStroke: grey[500],
  }
}

export const useFrameColors = (): FrameColors => frameColors[useTheme().theme]

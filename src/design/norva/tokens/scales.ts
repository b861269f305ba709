import { getLineWidth } from '../../pictograms/line-width.ts'

const pixels = (steps: number[]) => Object.fromEntries(steps.map(step => [step, `${step}px`]))

const iconSizes = [12, 16, 20, 24, 32, 40, 48, 56]
const spotSizes = [32, 40, 48, 56, 72]

/** Lengths by step; most steps are named by their length in CSS pixels. */
export const scales: Record<string, Record<string, string>> = {
  spacing: pixels([
    0, 1, 2, 4, 6, 8, 10, 12, 14, 16, 20, 24, 32, 40, 48, 56, 64, 80, 128, 160, 256,
  ]),
  size: pixels([
    0, 2, 4, 6, 8, 10, 12, 14, 16, 20, 24, 32, 36, 40, 44, 48, 56, 64, 72, 80, 96, 112, 128, 144,
    176, 208, 224, 256, 400, 480, 560,
  ]),
  'border-radius': {
    none: '0px',
    xs: '4px',
    sm: '8px',
    md: '12px',
    lg: '16px',
    xl: '24px',
    '2xl': '32px',
    full: '9999px',
  },
  stroke: pixels([1, 2, 4]),
  'backdrop-blur': { sm: '8px', md: '16px' },
  'icon-width': pixels(iconSizes),
  'icon-height': pixels(iconSizes),
  'icon-border-width': Object.fromEntries(iconSizes.map(size => [size, `${getLineWidth(size)}px`])),
  'spot-width': pixels(spotSizes),
  'spot-height': pixels(spotSizes),
}

/** Pixels from which a responsive prefix holds. */
export const breakpoints = { xs: 360, sm: 640, md: 768, lg: 1024, xl: 1280, '2xl': 1536 }

export const layers = {
  'table-header': 20,
  'dialog-overlay': 90,
  'dialog-content': 100,
  select: 120,
  menu: 120,
  toast: 150,
  tooltip: 200,
}

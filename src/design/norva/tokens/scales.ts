const pixels = (steps: number[]) => Object.fromEntries(steps.map(step => [step, `${step}px`]))

const iconSizes = [12, 16, 20, 24, 32, 40, 48, 56]
const spotSizes = [32, 40, 48, 56, 72]

/** Lengths by step; most steps are named by their length in CSS pixels. */
export const scales: Record<string, Record<string, string>> = {
  spacing: pixels([
    0, 1, 2, 4, 6, 8, 10, 12, 14, 16, 20, 24, 32, 40, 48, 56, 64, 80, 128, 160, 256,
  ]),
  size: pixels([
    ...[0, 2, 4, 6, 8, 10, 12, 14, 16, 20, 24, 32, 36, 40, 44, 48, 56, 64, 72, 80, 96, 112, 128],
    ...[144, 176, 208, 224, 256, 400, 480, 560],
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
  // The line width that an icon of this size shows on the screen.
  'icon-border-width': {
    12: '1px',
    16: '1.2px',
    20: '1.4px',
    24: '1.6px',
    32: '2px',
    40: '2.4px',
    48: '2.8px',
    56: '3.2px',
  },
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

import { palette } from '../../../palette.ts'
import { mapPictograms, type PictogramName, pictograms } from '../../../pictograms/pictograms.ts'
import { createStrokeIcon, type StrokeIconDetails } from './stroke-icon.tsx'

const { red, purple } = palette.light
const { Bell, More, Search, ShieldCheck, Upload } = pictograms

const boxes: Partial<Record<PictogramName, StrokeIconDetails['box']>> = {
  Bank: [28, 28],
  Hourglass: [10, 16],
  Incognito: [20, 20],
  Medal: [16, 22],
  Pause: [25, 24],
  Picture: [20, 20],
  Share: [26, 24],
  ShieldCheck: [25, 24],
  Tools: [16, 16],
  TransferHorizontal: [16, 16],
  VaultOpen: [16, 16],
}

/** Every line icon by name: `StrokeIcons.ChevronDown`. */
export const StrokeIcons = {
  ...mapPictograms((pictogram, name) => createStrokeIcon(pictogram, { box: boxes[name] })),

  // This set has two widths of chevrons, both of its own.
  ChevronDown: createStrokeIcon('M5.33 6.67 8 9.33l2.67-2.66'),
  ChevronLeft: createStrokeIcon('M9.33 5.33 6.67 8l2.66 2.67'),
  ChevronRight: createStrokeIcon('M6.67 5.33 9.33 8l-2.66 2.67'),
  ChevronUp: createStrokeIcon('M5.33 9.33 8 6.67l2.67 2.66'),
  ChevronDownLarge: createStrokeIcon('m2 5 6 6 6-6'),
  ChevronLeftLarge: createStrokeIcon('M11 2 5 8l6 6'),
  ChevronRightLarge: createStrokeIcon('m5 2 6 6-6 6'),
  ChevronUpLarge: createStrokeIcon('m2 11 6-6 6 6'),

  BellNotification: createStrokeIcon(Bell, { badge: { x: 18, y: 4, color: red[500] } }),
  ShieldCheckBadge: createStrokeIcon(ShieldCheck, { badge: { x: 20, y: 4, color: purple[500] } }),
  DeviceWithLetter: createStrokeIcon('M2 1.33h10v13.34H2ZM14 5v2.67', { letter: 'T', flat: true }),

  Magnifier: createStrokeIcon(Search),
  MoreHorizontal: createStrokeIcon(More),
  UploadCenterArrow: createStrokeIcon(Upload),
}

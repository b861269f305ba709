import { createFillIcon, type FillIcon } from './fill-icons.tsx'

const square = 'M5 5h14v14H5z'

/** The kit's icons by name and weight. */
export const uiIcons: Record<string, FillIcon> = {
  CheckMedium: createFillIcon(square),
  CloseMedium: createFillIcon(square),
  ExternalLinkMedium: createFillIcon(square),
  InfoMedium: createFillIcon(square),
  WarningMedium: createFillIcon(square),
}

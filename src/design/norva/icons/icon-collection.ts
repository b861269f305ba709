import type { Icon } from './create-icon.tsx'
import * as icons from './icon-set.tsx'
import { pictogramIcons } from './pictogram-icons.tsx'

/** Every icon by name, for names that come as data: without a prototype, `constructor` is none. */
export const IconCollection: Readonly<Record<string, Icon | undefined>> = Object.assign(
  Object.create(null),
  pictogramIcons,
  icons,
)

import type { Icon } from './create-icon.tsx'
import * as icons from './icon-set.tsx'
import { pictogramIcons } from './pictogram-icons.tsx'

/** Every icon by name, for names that come as data. */
export const IconCollection: Readonly<Record<string, Icon | undefined>> = {
  ...pictogramIcons,
  ...icons,
}

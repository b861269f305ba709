import type { Icon } from './create-icon.tsx'
import * as icons from './icon-set.tsx'

/** Every icon by name, for names that come as data. */
export const IconCollection: Readonly<Record<string, Icon | undefined>> = icons

import type { ComponentType } from 'react'

/** In the order in which they are listed. */
export const categories = ['Configuration', 'Accounts', 'Device', 'Services'] as const
export type Category = (typeof categories)[number]

/** What a file in `renderer/devtools/tools/` exports as `tool`. The file's name is the tool's id. */
export type Tool = {
  label: string
  category: Category
  /** One paragraph under the heading. */
  desc?: string
  /** The team behind it; the search finds it too. */
  owner?: string
  Panel: ComponentType
}

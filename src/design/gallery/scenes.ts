import type { ComponentType } from 'react'

/** Each component that a `name.gallery.tsx` file exports is one part of the scene `name`. */
export type SceneParts = Record<string, ComponentType>

const files = import.meta.glob<SceneParts>('./**/*.gallery.tsx', { base: '../..' })

/** Loaders by path below `src`, such as `design/norva/controls/button`. */
export const scenes = new Map(
  Object.entries(files).map(([file, load]) => [file.replace(/^\.\/|\.gallery\.tsx$/g, ''), load]),
)

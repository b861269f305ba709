import { type ComponentPropsWithRef, createElement, type ReactNode } from 'react'
import { cn } from '../foundations/class-names.ts'

type Tag = 'div' | 'span' | 'nav' | 'p' | 'h1' | 'h2' | 'h3'

export type PartProps<T extends Tag> = ComponentPropsWithRef<T> & {
  /** Another element with the same look, such as a heading of another level. */
  as?: Tag
}

export type Part<T extends Tag> = (props: PartProps<T>) => ReactNode

/** A plain piece of a composite: an element with classes of its own. */
export const createPart =
  <T extends Tag>(tag: T, classes: string, slot?: string): Part<T> =>
  ({ as = tag, className, ...attributes }) =>
    createElement(as, { 'data-slot': slot, className: cn(classes, className), ...attributes })

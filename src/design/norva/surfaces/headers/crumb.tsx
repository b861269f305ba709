import type { ComponentPropsWithRef } from 'react'
import { ChevronRight } from '#design/norva/icons/icon-set.tsx'

/** A page above the present one. */
export const Crumb = (attributes: ComponentPropsWithRef<'button'>) => (
  <button
    type="button"
    className="cursor-pointer rounded-xs outline-offset-2 outline-focus hover:text-muted-hover focus-visible:outline-2"
    {...attributes}
  />
)

export const CrumbSeparator = () => <ChevronRight size={16} className="shrink-0 text-muted" />

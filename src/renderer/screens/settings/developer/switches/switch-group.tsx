import type { ReactNode } from 'react'

/** A title with a line below, and what it is about. */
export const SwitchGroup = ({ title, children }: { title: string; children: ReactNode }) => (
  <section aria-label={title} className="flex flex-col items-stretch gap-12">
    <h2 className="border-b border-muted-subtle pb-8 body-2-semi-bold text-base">{title}</h2>
    {children}
  </section>
)

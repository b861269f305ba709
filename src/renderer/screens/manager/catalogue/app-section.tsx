import { Children, type ReactNode } from 'react'

type Props = {
  title: string
  testId?: string
  /** Stands beside the title. */
  action?: ReactNode
  /** In place of rows that are not there. */
  emptyText?: string
  children: ReactNode
}

export const AppSection = ({ title, testId, action, emptyText, children }: Props) => (
  <section data-testid={testId} className="flex flex-col gap-8">
    <div className="flex min-h-40 items-center justify-between gap-12">
      <h2 className="heading-5-semi-bold text-base">{title}</h2>
      {action}
    </div>
    {Children.count(children) > 0 ? (
      <div className="flex flex-col">{children}</div>
    ) : (
      <p className="py-12 body-2 text-muted">{emptyText}</p>
    )}
  </section>
)

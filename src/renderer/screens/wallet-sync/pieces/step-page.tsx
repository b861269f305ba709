import type { ReactNode } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'

type Props = { children: ReactNode; isCentered?: boolean; className?: string }

/** What the drawer shows below its header. It scrolls where the window is low. */
export const StepPage = ({ children, isCentered = false, className }: Props) => (
  <div className="flex min-h-0 grow flex-col overflow-y-auto scrollbar-custom">
    <div
      className={cn(
        'flex w-full grow flex-col gap-24 px-40 pt-12 pb-40',
        isCentered && 'justify-center',
        className,
      )}
    >
      {children}
    </div>
  </div>
)

type StepTitleProps = {
  title: ReactNode
  description?: ReactNode
  isCentered?: boolean
  testId?: string
}

export const StepTitle = ({ title, description, isCentered = false, testId }: StepTitleProps) => (
  <div className={cn('flex flex-col gap-12', isCentered && 'items-center text-center')}>
    <h2 className="heading-4-semi-bold text-balance text-base" data-testid={testId}>
      {title}
    </h2>
    {description && <p className="body-2 text-pretty text-muted">{description}</p>}
  </div>
)

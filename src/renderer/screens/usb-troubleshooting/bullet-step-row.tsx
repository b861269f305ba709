import type { ComponentPropsWithoutRef, ReactNode } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'

type Props = ComponentPropsWithoutRef<'span'> & { step: { icon: ReactNode; desc: ReactNode } }

/** One line of a numbered list; the attributes go to the place of the number. */
export const BulletStepRow = ({ step, className, ...slot }: Props) => (
  <li className="flex items-start gap-12">
    <span
      className={cn(
        'flex size-24 shrink-0 items-center justify-center rounded-full bg-muted body-3-semi-bold',
        className,
      )}
      {...slot}
    >
      {step.icon}
    </span>
    <span className="min-w-0 grow text-start body-1">{step.desc}</span>
  </li>
)

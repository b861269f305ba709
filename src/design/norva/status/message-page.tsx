import type { ReactNode } from 'react'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Spot, type SpotAppearance } from '#design/norva/media/spot.tsx'

type Props = {
  icon: Icon
  appearance?: SpotAppearance
  title: ReactNode
  description?: ReactNode
  /** What the user can do about it. */
  children?: ReactNode
}

/** A page that has one thing to say. */
export function MessagePage({ icon, appearance = 'muted', title, description, children }: Props) {
  return (
    <div className="flex min-h-full flex-col items-center justify-center gap-24 p-40 text-center">
      <Spot icon={icon} size={72} appearance={appearance} />
      <div className="flex w-480 max-w-full flex-col gap-8">
        <h1 className="heading-3 text-base">{title}</h1>
        {description && <p className="body-2 text-balance text-muted">{description}</p>}
      </div>
      {children}
    </div>
  )
}

import type { ReactNode } from 'react'
import { DeviceAnimation, type DeviceAnimationProps } from './device-animation.tsx'

type DevicePromptProps = DeviceAnimationProps & {
  title?: ReactNode
  description?: ReactNode
  children?: ReactNode
}

/** Asks the user to do something on the device. */
export function DevicePrompt(props: DevicePromptProps) {
  const { title, description, children, ...animation } = props
  return (
    <div className="flex w-full flex-col items-center gap-24 text-center">
      <DeviceAnimation {...animation} />
      {(title || description) && (
        <div className="flex w-400 max-w-full flex-col gap-8">
          {title && <h3 className="heading-5-semi-bold text-balance text-base">{title}</h3>}
          {description && <p className="body-2 text-balance text-muted">{description}</p>}
        </div>
      )}
      {children}
    </div>
  )
}

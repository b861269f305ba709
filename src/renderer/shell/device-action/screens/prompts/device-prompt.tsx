import type { ReactNode } from 'react'
import { Tag } from '#design/norva/media/tag.tsx'
import { DeviceAnimation, type DeviceAnimationProps } from './device-animation.tsx'

export type DevicePromptProps = Omit<DeviceAnimationProps, 'modelId'> & {
  /** Without one there is no picture. */
  modelId: DeviceAnimationProps['modelId'] | undefined
  /** The name that the user gave it. */
  deviceName?: string | undefined
  title?: ReactNode
  description?: ReactNode
  children?: ReactNode
}

/** Asks the user to do something on the device. */
export function DevicePrompt(props: DevicePromptProps) {
  const { title, description, children, modelId, deviceName, ...animation } = props
  return (
    <div className="flex w-full flex-col items-center gap-24 text-center">
      {modelId && <DeviceAnimation {...animation} modelId={modelId} />}
      {deviceName && <Tag label={deviceName} appearance="base" />}
      {(title || description) && (
        <div className="flex w-400 max-w-full flex-col gap-8">
          {title && <h2 className="heading-5-semi-bold text-balance text-base">{title}</h2>}
          {description && <p className="body-2 text-balance text-muted">{description}</p>}
        </div>
      )}
      {children}
    </div>
  )
}

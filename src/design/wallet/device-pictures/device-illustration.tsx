import type { ComponentPropsWithRef } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import kyra from './pictures/kyra.svg'
import mirel from './pictures/mirel.svg'
import pelloA from './pictures/pello-a.svg'
import pelloB from './pictures/pello-b.svg'
import pelloC from './pictures/pello-c.svg'
import tavro from './pictures/tavro.svg'
import { registerPreloadImages } from './preload-images.ts'

registerPreloadImages([pelloC, pelloA, pelloB, tavro, mirel, kyra])

type Picture = { file: string; width: number; height: number }

const square = (file: string): Picture => ({ file, width: 200, height: 200 })

const pictures: Record<DeviceModelId, Picture> = {
  umbra: square(pelloA),
  pelloA: square(pelloA),
  pelloB: square(pelloB),
  pelloC: square(pelloC),
  tavro: square(tavro),
  mirel: square(mirel),
  kyra: square(kyra),
}

export type DeviceIllustrationProps = ComponentPropsWithRef<'div'> & {
  deviceId?: DeviceModelId | undefined
  /** The height, from which the width follows. In pixels, as are the other two, which win. */
  size?: number | undefined
  height?: number | undefined
  width?: number | undefined
}

export function DeviceIllustration(props: DeviceIllustrationProps) {
  const { deviceId = 'pelloA', size, height, width, style, ...block } = props
  const picture: Picture | undefined = pictures[deviceId]
  if (!picture) return null
  return (
    <div
      {...block}
      style={{
        height: height ?? size ?? picture.height,
        width: width ?? (size ? (size / picture.height) * picture.width : picture.width),
        background: `center / contain no-repeat url(${JSON.stringify(picture.file)})`,
        ...style,
      }}
    />
  )
}

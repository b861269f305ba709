import type { ComponentPropsWithRef } from 'react'
import { styled } from 'styled-components'
import type { Scheme } from '../../palette.ts'
import { UiBox } from '../kit/elements/ui-box.ts'
import { useTheme } from '../kit/theme/theme-providers.tsx'

export type ThemedImageProps = Omit<ComponentPropsWithRef<'img'>, 'src' | 'resource'> & {
  /** One address, or one for each scheme. */
  resource: string | Record<Scheme, string>
}

export function ThemedImage({ resource, ...image }: ThemedImageProps) {
  const { theme } = useTheme()
  return <Image {...image} src={typeof resource === 'string' ? resource : resource[theme]} />
}

const Image = styled.img`
  user-select: none;
  pointer-events: none;
`

export type ThemedBackgroundImageProps = {
  /** Pixels; also the height where none is given. */
  size: number
  height?: number | undefined
  lightSource: string
  darkSource: string
}

export function ThemedBackgroundImage(props: ThemedBackgroundImageProps) {
  const { size, height = size, lightSource, darkSource, ...box } = props
  const source = useTheme().theme === 'light' ? lightSource : darkSource
  return (
    <UiBox
      {...box}
      width={`${size}px`}
      height={`${height}px`}
      style={{ background: `center / cover no-repeat url(${JSON.stringify(source)})` }}
    />
  )
}

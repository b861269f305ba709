import { useTheme } from '#design/norva/foundations/theme-provider.tsx'
import { useImageSource } from '#design/norva/media/use-image-source.ts'

type Props = {
  imageUrlLight: string
  imageUrlDark: string
  /** Stays empty where there is no picture. */
  hasPlace?: boolean
}

/** The one for the user's scheme, or else the other. */
export function AwarenessPicture({ imageUrlLight, imageUrlDark, hasPlace = false }: Props) {
  const { colorScheme } = useTheme()
  const url = colorScheme === 'dark' ? imageUrlDark || imageUrlLight : imageUrlLight || imageUrlDark
  const { source, onError } = useImageSource(url || undefined)
  const shape = 'pointer-events-none h-[200px] w-full shrink-0 rounded-lg'
  if (!source) return hasPlace && <div aria-hidden="true" className={`${shape} bg-surface`} />
  return (
    <img
      src={source}
      alt=""
      draggable={false}
      decoding="async"
      onError={onError}
      className={`${shape} object-cover`}
    />
  )
}

import { useEnv } from '#core/env/use-env.ts'
import { MediaImage, type MediaImageProps } from '../../norva/media/media-image.tsx'

const sizes = { XXS: 16, XS: 24, S: 32, M: 40, L: 48, XL: 56, XXL: 60 } as const

export type ProviderIconSize = keyof typeof sizes

export type ProviderIconProps = {
  name: string
  size?: ProviderIconSize | undefined
  /** The logo on a tile of its own. */
  boxed?: boolean | undefined
  alt?: string | undefined
  /** In pixels. */
  borderRadius?: number | undefined
}

/** The logo of a trade provider by name. */
export function ProviderIcon({
  name,
  boxed = true,
  alt = `${name} icon`,
  ...image
}: ProviderIconProps) {
  const pictures = useEnv('ASSET_CDN_URL')
  const file = `${encodeURIComponent(name.toLowerCase())}.svg`
  const src = pictures && `${pictures}/icons/providers/${boxed ? 'boxed' : 'default'}/${file}`
  return <ProviderIconImage fallback={name} {...image} src={src} alt={alt} />
}

export type ProviderIconImageProps = Omit<MediaImageProps, 'size' | 'loading'> & {
  size?: ProviderIconSize | undefined
  borderRadius?: number | undefined
  loading?: MediaImageProps['imgLoading']
}

/** The first letter of `alt` stands in for a picture that cannot be had. */
export function ProviderIconImage(props: ProviderIconImageProps) {
  const { size = 'S', borderRadius = 8, loading, style, ...image } = props
  const edge = sizes[size]
  return (
    <MediaImage
      fallback={image.alt}
      {...image}
      size={edge === 60 ? 64 : edge}
      imgLoading={loading}
      style={{ width: edge, height: edge, borderRadius, ...style }}
    />
  )
}

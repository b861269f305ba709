import type { ComponentPropsWithRef } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { useDisabledContext } from '#design/norva/foundations/disabled-scope.tsx'
import { Avatar, type AvatarProps } from '#design/norva/media/avatar.tsx'

type Picture = Pick<
  AvatarProps,
  'src' | 'alt' | 'size' | 'imgLoading' | 'fallbackText' | 'fallbackColor' | 'appearance'
>
export type AvatarButtonProps = Omit<ComponentPropsWithRef<'button'>, 'children'> & Picture

export function AvatarButton(props: AvatarButtonProps) {
  const { src, alt, size, imgLoading, fallbackText, fallbackColor, appearance, ...rest } = props
  const { disabled = false, className, ...attributes } = rest
  const isDisabled = useDisabledContext({ consumerName: 'AvatarButton', mergeWith: { disabled } })
  return (
    <button
      type="button"
      disabled={isDisabled}
      className={cn(
        'group relative flex shrink-0 cursor-pointer rounded-full outline-offset-2 outline-focus focus-visible:outline-2',
        isDisabled && 'pointer-events-none opacity-30',
        className,
      )}
      {...attributes}
    >
      <Avatar
        src={src}
        alt={alt}
        size={size}
        imgLoading={imgLoading}
        fallbackText={fallbackText}
        fallbackColor={fallbackColor}
        appearance={appearance}
      />
      <span className="absolute inset-0 rounded-full transition-colors group-hover:bg-base-transparent-hover group-active:bg-base-transparent-pressed" />
    </button>
  )
}

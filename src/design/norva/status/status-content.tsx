import type { ComponentPropsWithRef, ReactNode } from 'react'
import { ActionButton } from '../controls/action-button.tsx'
import type { ButtonAppearance } from '../controls/button-classes.ts'
import { cn } from '../foundations/class-names.ts'
import { Close, Information } from '../icons/icon-set.tsx'
import { Spot, type SpotProps } from '../media/spot.tsx'
import { Banner, type BannerProps } from '../surfaces/banners/banner.tsx'
import { type StatusTone, useDialogTone } from './dialog-status-background.tsx'

const spots: Record<'error' | 'info', SpotProps> = {
  error: { icon: Close, appearance: 'error', size: 72 },
  info: { icon: Information, appearance: 'muted', size: 72 },
}
const tones: Record<string, StatusTone> = { error: 'error', info: 'info' }
const heights = { hug: '', fill: 'grow justify-center' }

export type StatusCta = {
  label: string
  onPress(): void
  /** Red for what cannot be undone. */
  appearance?: ButtonAppearance
  disabled?: boolean
  loading?: boolean
  testID?: string
}

export type StatusContentProps = Omit<ComponentPropsWithRef<'div'>, 'title' | 'content'> & {
  /** A "spot" draws the icon of `spotProps`. */
  preset: 'error' | 'info' | 'spot'
  spotProps?: SpotProps
  /** As high as its texts, or as its place. */
  size?: keyof typeof heights
  /** The colour in which a dialog around it glows; errors and news bring their own. */
  backgroundTone?: StatusTone
  title: ReactNode
  description?: ReactNode
  banner?: Pick<BannerProps, 'title' | 'appearance' | 'description'>
  /** Whatever else stands above the buttons. */
  content?: ReactNode
  primaryCta?: StatusCta
  secondaryCta?: StatusCta
  testID?: string
}

/** How something ended and what can be done now. */
export function StatusContent({
  preset,
  spotProps,
  size = 'fill',
  backgroundTone = tones[preset],
  title,
  description,
  banner,
  content,
  primaryCta,
  secondaryCta,
  testID,
  className,
  children = content,
  ...attributes
}: StatusContentProps) {
  useDialogTone(backgroundTone)
  const spot = preset === 'spot' ? spotProps : { ...spots[preset], ...spotProps }
  return (
    <div
      data-slot="status-content"
      data-testid={testID}
      className={cn('flex w-full flex-col gap-32', heights[size], className)}
      {...attributes}
    >
      <div className="flex flex-col items-center gap-24 text-center">
        {spot && <Spot size={72} {...spot} />}
        <div className="flex w-full flex-col gap-8">
          <h3 className="heading-4-semi-bold wrap-anywhere text-balance text-base">{title}</h3>
          {description && (
            <div className="body-2 wrap-anywhere text-balance text-muted">{description}</div>
          )}
        </div>
      </div>
      {banner && <Banner {...banner} />}
      {children}
      {(primaryCta || secondaryCta) && (
        <div className="flex flex-col gap-12">
          {primaryCta && <Cta appearance="base" {...primaryCta} />}
          {secondaryCta && <Cta appearance="gray" {...secondaryCta} />}
        </div>
      )}
    </div>
  )
}

const Cta = ({ label, onPress, testID, ...button }: StatusCta) => (
  <ActionButton size="lg" isFull onClick={() => onPress()} data-testid={testID} {...button}>
    {label}
  </ActionButton>
)

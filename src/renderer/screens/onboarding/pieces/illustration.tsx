import { cn } from '#design/norva/foundations/class-names.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'

const tones = {
  base: 'bg-muted text-base',
  success: 'bg-success-transparent text-success',
  error: 'bg-error-transparent text-error',
  none: '',
}

type Props = {
  icon: Icon
  tone?: keyof typeof tones
  /** In pixels. */
  size?: number
  className?: string
}

/** A square with one large sign. */
export const Illustration = ({ icon: Icon, tone = 'base', size = 280, className }: Props) => (
  <div
    aria-hidden
    style={{ width: size, height: size }}
    className={cn(
      'relative flex shrink-0 items-center justify-center overflow-hidden rounded-lg',
      tones[tone],
      className,
    )}
  >
    {[1, 0.72, 0.44].map(share => (
      <span
        key={share}
        style={{ width: `${share * 100}%`, height: `${share * 100}%` }}
        className="absolute rounded-full bg-current opacity-[0.06]"
      />
    ))}
    <Icon size={56} className="relative" />
  </div>
)

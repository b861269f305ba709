import type { ReactNode } from 'react'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'

export const TutorialColumn = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-col items-start gap-24">{children}</div>
)

/** What to know on the left, what to look at on the right. */
export const TutorialSplit = ({ children, aside }: { children: ReactNode; aside: ReactNode }) => (
  <div className="grid grow grid-cols-[minmax(0,1fr)_minmax(0,420px)] gap-40">
    <div className="flex flex-col justify-center">{children}</div>
    <div className="flex flex-col items-center justify-center overflow-hidden rounded-lg bg-surface">
      {aside}
    </div>
  </div>
)

export const TutorialTitle = ({ children }: { children: ReactNode }) => (
  <h1 className="mb-8 heading-1-semi-bold tracking-[-0.05em] text-balance">{children}</h1>
)

export const TutorialParagraph = ({ children }: { children: ReactNode }) => (
  <p className="body-1 text-muted">{children}</p>
)

type RowProps = {
  icon?: Icon
  /** The number of the step. */
  bullet?: string
  text: ReactNode
  subText?: ReactNode
}

export const IllustratedRow = ({ icon: Icon, bullet, text, subText }: RowProps) => (
  <div className="flex items-center gap-20">
    <span className="flex size-56 shrink-0 items-center justify-center rounded-xs border border-muted body-1-semi-bold">
      {Icon ? <Icon size={20} /> : bullet}
    </span>
    <div className="flex min-w-0 flex-col gap-4">
      <p className="body-1-semi-bold">{text}</p>
      {subText && <p className="body-2 text-muted">{subText}</p>}
    </div>
  </div>
)

type CheckboxProps = { checked: boolean; onToggle(): void; children: string }

export const TutorialCheckbox = ({ checked, onToggle, children }: CheckboxProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox within is an input
  <label className="flex w-fit cursor-pointer items-center gap-12 rounded-sm border border-muted p-16 body-1 hover:bg-base-transparent-hover">
    <Checkbox checked={checked} onCheckedChange={onToggle} />
    {children}
  </label>
)

const Glyph = ({ path, label }: { path: string; label: string }) => (
  <svg
    role="img"
    aria-label={label}
    viewBox="0 0 12 12"
    width={12}
    height={12}
    fill="none"
    className="mx-4 inline-block text-active"
  >
    <rect width={12} height={12} rx={2} fill="currentColor" opacity={0.15} />
    <path d={path} stroke="currentColor" strokeWidth={1.5} strokeLinecap="round" />
  </svg>
)

// Keys on the screen of a small device.
export const DeviceCheckGlyph = () => <Glyph label="✓" path="M3 6.3 5.2 8.5 9 3.8" />
export const DeviceBackspaceGlyph = () => (
  <Glyph label="⌫" path="M4.5 3H10v6H4.5L2 6ZM5.9 4.9l2 2.2M7.9 4.9l-2 2.2" />
)

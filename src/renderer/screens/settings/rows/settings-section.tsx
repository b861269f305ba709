import type { ReactNode } from 'react'
import { Link } from '#design/norva/controls/link.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'

export const SettingsSectionCard = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-col overflow-hidden rounded-lg border border-muted-subtle bg-surface">
    {children}
  </div>
)

/** Rows with a line between them. */
export const SettingsSectionBody = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-col [&>*+*]:border-t [&>*+*]:border-muted-subtle">{children}</div>
)

type SettingsSectionRowProps = {
  title?: ReactNode
  desc?: ReactNode
  /** Stands at the right. */
  children?: ReactNode
  /** Takes clicks anywhere on the row. The keyboard finds it at the title. */
  onClick?: (() => void) | undefined
  /** What a click shows or hides below the row. */
  isExpanded?: boolean | undefined
  /** Belongs to the row above. */
  inset?: boolean
  /** The text takes all the room that the control leaves. */
  wide?: boolean
  id?: string
  dataTestId?: string
  /** A page that tells more. */
  externalUrl?: string | undefined
  linkText?: string
}

export function SettingsSectionRow(props: SettingsSectionRowProps) {
  const { title, desc, children, onClick, isExpanded, inset, wide, externalUrl, linkText } = props
  return (
    // biome-ignore lint/a11y: the title is the button, whose clicks come here too
    <div
      id={props.id}
      data-testid={props.dataTestId}
      onClick={onClick}
      className={cn(
        'flex justify-between gap-24 px-16 py-16',
        wide ? 'items-start' : 'items-center',
        inset && 'mx-16 mb-16 rounded-md bg-base',
        onClick && 'cursor-pointer',
      )}
    >
      <div className={cn('flex min-w-0 grow flex-col items-start gap-4', !wide && 'max-w-[520px]')}>
        {title &&
          (onClick ? (
            <button
              type="button"
              aria-expanded={isExpanded}
              className="cursor-pointer rounded-xs text-start body-2-semi-bold text-base outline-offset-4 outline-focus focus-visible:outline-2"
            >
              {title}
            </button>
          ) : (
            <span className="body-2-semi-bold text-base">{title}</span>
          ))}
        {desc && <div className="w-full body-3 text-muted">{desc}</div>}
        {externalUrl && (
          <Link size="sm" appearance="gray" onClick={() => openURL(externalUrl)}>
            {linkText}
          </Link>
        )}
      </div>
      {children && <div className="flex shrink-0 items-center gap-8">{children}</div>}
    </div>
  )
}

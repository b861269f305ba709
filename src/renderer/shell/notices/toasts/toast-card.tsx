import type { MouseEvent, ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { CheckmarkCircle, Close, Information, Warning } from '#design/norva/icons/icon-set.tsx'
import { TimedProgressBar } from './timed-progress-bar.tsx'
import type { Toast, ToastIcon } from './toast-provider.tsx'

const icons: Record<ToastIcon, Icon> = {
  info: Information,
  success: CheckmarkCircle,
  warning: Warning,
}

export type ToastCardProps = Toast & {
  /** The ids of several toasts are joined by commas. */
  id: string
  /** Milliseconds after which it goes by itself. */
  duration?: number
  dismissable?: boolean
  cta?: string
  onDismiss(id: string): void
}

export function ToastCard(props: ToastCardProps) {
  const { id, duration, dismissable = true, callback, onDismiss } = props
  const { t } = useTranslation()
  const dismissAll = () => id.split(',').reverse().forEach(onDismiss)

  function follow(event: MouseEvent) {
    event.stopPropagation()
    callback?.()
    dismissAll()
  }

  return (
    <div className="overflow-hidden rounded-md bg-surface text-base shadow-lg">
      <div className="flex items-start gap-8 p-12">
        <Content onClick={callback && follow}>
          <Message {...props} />
        </Content>
        {duration === undefined && dismissable && (
          <IconButton
            appearance="transparent"
            size="xs"
            icon={Close}
            aria-label={t('common.close')}
            onClick={() => onDismiss(id)}
          />
        )}
      </div>
      {duration !== undefined && <TimedProgressBar duration={duration} onComplete={dismissAll} />}
    </div>
  )
}

type ContentProps = { onClick: ((event: MouseEvent) => void) | undefined; children: ReactNode }

function Content({ onClick, children }: ContentProps) {
  const className = 'flex min-w-0 grow gap-8 text-start'
  if (!onClick) return <div className={className}>{children}</div>
  return (
    <button type="button" className={cn(className, 'cursor-pointer')} onClick={onClick}>
      {children}
    </button>
  )
}

function Message({ type, title, text, icon, cta }: ToastCardProps) {
  const { t } = useTranslation()
  const Icon = icons[icon]
  return (
    <>
      <Icon size={20} className="shrink-0" />
      <span className="flex min-w-0 flex-col gap-4">
        {type && (
          <span className="body-4 text-muted uppercase">{t(`toastOverlay.toastType.${type}`)}</span>
        )}
        <span className="body-2-semi-bold">{title}</span>
        {cta && <span className="body-3 text-interactive underline">{cta}</span>}
        {text && <span className="line-clamp-2 body-3 text-muted">{text}</span>}
      </span>
    </>
  )
}

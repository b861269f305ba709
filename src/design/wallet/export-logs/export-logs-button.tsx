import { type ReactNode, useEffect } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button, type ButtonProps } from '../../older/buttons/button.tsx'
import { useExportLogs } from './use-export-logs.ts'

export type ExportLogsButtonProps = Omit<ButtonProps, 'title' | 'onClick' | 'children'> & {
  title?: ReactNode
  /** Draws another control, which gets the export as its action. */
  customComponent?: ((exportLogs: () => Promise<void>) => ReactNode) | undefined
  /** Shows nothing and listens for Control+E. */
  hookToShortcut?: boolean | undefined
  withoutAppData?: boolean | undefined
}

/** Works before there is a store, too. */
export function ExportLogsButton(props: ExportLogsButtonProps) {
  const { title, customComponent, hookToShortcut, withoutAppData, ...button } = props
  const { t } = useTranslation()
  const { handleExportLogs } = useExportLogs({ withoutAppData })
  if (customComponent) return customComponent(handleExportLogs)
  if (hookToShortcut) return <Shortcut onPress={handleExportLogs} />
  return (
    <Button small primary event="ExportLogs" {...button} onClick={handleExportLogs}>
      {title ?? t('settings.exportLogs.btn')}
    </Button>
  )
}

function Shortcut({ onPress }: { onPress(): void }) {
  useEffect(() => {
    function press({ ctrlKey, key, target }: KeyboardEvent) {
      if (ctrlKey && key === 'e' && !isTypedIn(target)) onPress()
    }
    document.addEventListener('keyup', press)
    return () => document.removeEventListener('keyup', press)
  }, [onPress])
  return null
}

const typedIn = 'input, textarea, [contenteditable]:not([contenteditable=false])'

const isTypedIn = (target: EventTarget | null) =>
  target instanceof Element && target.matches(typedIn)

import { useTranslation } from '#core/display/use-translation.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'

/**
 * Asks where to save a value, and tells when nothing was written. The name may come from a foreign file,
 * but it names no folder.
 */
export function useSaveJson() {
  const { t } = useTranslation()
  const { pushToast } = useToasts()
  return async (fileName: string, value: unknown): Promise<void> => {
    const defaultPath = fileName.replace(/[\p{C}<>:"/\\|?*]+/gu, '-').replace(/^\.+/, '')
    const text = `${JSON.stringify(value, null, 2)}\n`
    const { files } = getWindowBridge()
    const outcome = await files.exportOperations({ title: fileName, defaultPath }, text)
    if (outcome !== 'failed') return
    pushToast({ id: crypto.randomUUID(), icon: 'warning', title: t('jsonFile.notSaved') })
  }
}

import { useCallback, useRef } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { exportLogs } from './export-logs.ts'

/** Starts one export at a time; a failure only goes into the log itself. */
export function useExportLogs({ withoutAppData = false } = {}) {
  const isRunning = useRef(false)
  const handleExportLogs = useCallback(async () => {
    if (isRunning.current) return
    isRunning.current = true
    try {
      await exportLogs({ withoutAppData })
    } catch (error) {
      appLogger.critical(error, 'the logs cannot be exported')
    } finally {
      isRunning.current = false
    }
  }, [withoutAppData])
  return { handleExportLogs }
}

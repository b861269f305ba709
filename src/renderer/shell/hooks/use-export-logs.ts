import { useCallback, useRef } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { exportLogs } from '#design/components/export-logs/export-logs.ts'

export function useExportLogs() {
  const isRunning = useRef(false)
  const handleExportLogs = useCallback(async () => {
    if (isRunning.current) return
    isRunning.current = true
    try {
      await exportLogs()
    } catch (error) {
      appLogger.critical(error, 'the logs cannot be exported')
    } finally {
      isRunning.current = false
    }
  }, [])
  return { handleExportLogs }
}

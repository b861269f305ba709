import { bytesToHex } from '@noble/hashes/utils.js'
import type { SaveLogsRequest } from '#bridge-scripts/ipc-channels.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

/** Asks the user where to put them. Never rejects: the crash screen offers it too. */
export async function saveMemoryLogs(request: SaveLogsRequest): Promise<void> {
  try {
    const records = JSON.stringify(appLogger.getMemoryLogs(), describeBytes, 2)
    const outcome = await getWindowBridge().files.saveLogs(request, records)
    if (outcome === 'failed') console.warn('Failed to save logs: the file could not be written')
  } catch (error) {
    console.warn('Failed to save logs:', error)
  }
}

/** JSON writes bytes as a record of numbers, which nobody can read. */
function describeBytes(_name: string, value: unknown): unknown {
  if (!(value instanceof Uint8Array)) return value
  const digits = bytesToHex(value)
  return {
    hex: `0x${digits}`,
    readableHex: digits.match(/../g)?.join(' ') ?? '',
    value: value.join(','),
  }
}

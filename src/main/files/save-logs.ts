import { writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import type { SaveLogsRequest, SaveOutcome } from '#bridge-scripts/ipc-channels.ts'
import { getEnv } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { redactSecrets } from '#core/log/log-text.ts'
import { withoutSecrets } from '#core/log/secret-text.ts'
import type { Dialogs } from '#desktop/dialogs.ts'
import { createKeyHider } from './hide-service-keys.ts'
import { saveWithDialog } from './save-file.ts'

type ExportedRecord = { date?: string; type?: string; [field: string]: unknown }

/** The order in which the fields of a record stand in the file; others follow by name. */
const fieldOrder = ['date', 'process', 'type', 'level', 'message', 'data', 'context', 'id']

export async function saveLogs(
  dialogs: Dialogs,
  { options, automationPath }: SaveLogsRequest,
  rendererLogs: string,
  automationDirectory: string,
): Promise<SaveOutcome> {
  const text = mergeLogs(parseRecords(rendererLogs), parseRecords(JSON.stringify(mainLogs())))
  if (!automationPath || !getEnv('PLAYWRIGHT_RUN')) return saveWithDialog(dialogs, options, text)
  await writeFile(join(automationDirectory, basename(automationPath)), text)
  return 'saved'
}

/** One list in order of time, without secrets, as JSON. */
export function mergeLogs(renderer: ExportedRecord[], main: ExportedRecord[]): string {
  const excluded = getEnv('EXPORT_EXCLUDED_LOG_TYPES').split(',')
  const records = [
    ...renderer.map(record => ({ process: 'renderer', ...record })),
    ...main.map(record => ({ process: 'main', ...record })),
  ]
    .filter(({ type }: ExportedRecord) => !excluded.includes(type ?? ''))
    .sort((a, b) => timeOf(a) - timeOf(b))
    .slice(-getEnv('EXPORT_MAX_LOGS'))
    .map(record => inFieldOrder(redactSecrets(record) as ExportedRecord))
  const hideKeys = createKeyHider()
  const withoutKeys = (_: string, value: unknown) =>
    typeof value === 'string' ? withoutSecrets(hideKeys(value)) : value
  return JSON.stringify(records, withoutKeys, 2)
}

function mainLogs(): unknown[] {
  return appLogger.getMemoryLogs()
}

function parseRecords(json: string): ExportedRecord[] {
  const records: unknown = JSON.parse(json)
  return Array.isArray(records) ? records.filter(record => record instanceof Object) : []
}

/** A record without a readable date comes first. */
function timeOf({ date }: ExportedRecord): number {
  return Date.parse(String(date)) || 0
}

function inFieldOrder(record: ExportedRecord): ExportedRecord {
  const others = Object.keys(record).filter(name => !fieldOrder.includes(name))
  const names = [...fieldOrder, ...others.sort()].filter(name => name in record)
  return Object.fromEntries(names.map(name => [name, record[name]]))
}

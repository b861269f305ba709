import { ExportLogsButton } from './export-logs-button.tsx'

export const Buttons = () => (
  <div className="flex items-center gap-16">
    <ExportLogsButton withoutAppData />
    <ExportLogsButton title="Another title" primary={false} outlineGrey small={false} />
    <ExportLogsButton
      customComponent={exportLogs => (
        <button type="button" className="underline" onClick={exportLogs}>
          A control of one’s own
        </button>
      )}
    />
  </div>
)

import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useSaveJson } from '#renderer/dev/use-save-json.ts'
import { listNextStates, type Machine, type UserEvent, userEvents } from './machine.ts'
import { toPlain, toTreeRows } from './plain-value.ts'
import { Tree } from './tree.tsx'

type Props = { machine: Machine; onSend(type: UserEvent): void }

export function MachineLog({ machine: { state, log }, onSend }: Props) {
  const saveJson = useSaveJson()
  if (log.length === 0) {
    return (
      <p className="body-3 text-muted">
        Nothing has happened yet. Connect a device to see each step of its set-up.
      </p>
    )
  }
  const nextStates = listNextStates(state)
  const accepted = userEvents.filter(type => nextStates.some(([event]) => event === type))
  const current = log.findLast(({ line }) => line === 'state')
  return (
    <>
      <div className="flex flex-wrap gap-8">
        {accepted.map(type => (
          <ActionButton key={type} size="sm" appearance="transparent" onClick={() => onSend(type)}>
            {type}
          </ActionButton>
        ))}
        {accepted.length === 0 && (
          <span className="body-3 text-muted">No event accepted in this state</span>
        )}
      </div>
      {log.map(entry => {
        if (entry.line === 'event') {
          const { type, ...payload } = entry.event
          return (
            <Tree
              key={entry.key}
              rows={toTreeRows(toPlain(payload))}
              label={
                <code>
                  <span className="text-muted">{entry.time.toLocaleTimeString()}</span> {type}
                </code>
              }
            />
          )
        }
        return (
          <div key={entry.key} className="body-2-semi-bold">
            {entry.state}
            {entry === current &&
              nextStates.map(([event, next]) => (
                <code key={event} className="block ps-16 body-4 text-muted">
                  {event} → {next}
                </code>
              ))}
          </div>
        )
      })}
      <ActionButton
        size="sm"
        appearance="transparent"
        className="self-start"
        onClick={() =>
          void saveJson(
            'device-onboarding-logs.json',
            log.map(entry =>
              entry.line === 'state'
                ? { state: entry.state }
                : { time: entry.time.toISOString(), event: toPlain(entry.event) },
            ),
          )
        }
      >
        Export logs
      </ActionButton>
    </>
  )
}

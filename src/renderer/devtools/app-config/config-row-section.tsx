import { resetSelection, selectOption } from '#core/config/app-config.ts'
import { Tag } from '#design/norva/media/tag.tsx'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { serviceNotes } from './app-config-session.ts'
import type { ConfigChoice, ConfigRow } from './config-rows.ts'
import { DevValueEditor, type RegisterDraft } from './dev-value-editor.tsx'

type Props = { row: ConfigRow; registerDraft: RegisterDraft }

export function ConfigRowSection({ row, registerDraft }: Props) {
  const { id, label, isSwitch, choices, currentChoice, selectedChoice, isPending } = row
  const dispatch = useAppDispatch()
  const choose = (choice: ConfigChoice) =>
    dispatch(choice === 'fixed' ? resetSelection(id) : selectOption({ id, selectionId: choice }))
  return (
    <section
      aria-label={label}
      className="flex flex-col gap-8 rounded-md border border-muted-subtle p-16"
    >
      <div className="flex items-center justify-between gap-16">
        <span className="min-w-0 wrap-anywhere">
          <span className={isSwitch ? 'body-2-semi-bold' : 'font-mono body-3'}>{label}</span>{' '}
          {isSwitch && <span className="font-mono body-3 text-muted">{id}</span>}
        </span>
        {choices.length > 0 && (
          <SegmentedControl<ConfigChoice>
            aria-label={`${label}: choice`}
            tabLayout="fit"
            className="shrink-0"
            selectedValue={selectedChoice}
            onSelectedChange={choose}
          >
            {choices.map(choice => (
              <SegmentedControlButton key={choice} value={choice}>
                {choice}
              </SegmentedControlButton>
            ))}
          </SegmentedControl>
        )}
      </div>
      {choices.length > 0 && (
        <span className="flex gap-8">
          <Tag size="sm" appearance="accent-subtle" label={`Current: ${currentChoice}`} />
          {isPending && (
            <Tag
              size="sm"
              appearance="warning"
              label={`Next: ${selectedChoice === currentChoice ? 'new values' : selectedChoice}`}
            />
          )}
        </span>
      )}
      {serviceNotes[id] && <p className="body-3 text-muted">{serviceNotes[id]}</p>}
      {row.values.map(value => (
        <div key={value.name} className="flex items-start gap-8 body-3">
          {isSwitch && (
            <span className="w-1/3 shrink-0 text-muted wrap-anywhere">{value.name}</span>
          )}
          {row.isOnDev && typeof value.baseValue === 'string' ? (
            <DevValueEditor value={value} registerDraft={registerDraft} />
          ) : (
            <span className="min-w-0 wrap-anywhere text-muted">
              {typeof value.nextValue === 'string'
                ? value.nextValue
                : JSON.stringify(value.nextValue)}
            </span>
          )}
        </div>
      ))}
    </section>
  )
}

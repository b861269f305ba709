import {
  type AppConfigSelection,
  type AppConfigState,
  resolveAppConfigValues,
} from '#core/config/app-config.ts'

export type ConfigValue = {
  name: string
  currentValue: unknown
  /** From the next start on. */
  nextValue: unknown
  /** Without the developer's own. */
  baseValue: unknown
  hasDevValue: boolean
  rejectedDevValue: { value: unknown; message: string } | undefined
}

export type ConfigChoice = AppConfigSelection | 'fixed'

export type ConfigRow = {
  id: string
  label: string
  isSwitch: boolean
  choices: ConfigChoice[]
  currentChoice: ConfigChoice
  selectedChoice: ConfigChoice
  isOnDev: boolean
  /** The next start changes something. */
  isPending: boolean
  values: ConfigValue[]
}

/** One row for each switch, and then for each fixed value. */
export function listConfigRows(state: AppConfigState): ConfigRow[] {
  const { session, savedSelections, savedDevValues, devValueErrors } = state
  if (!session) return []
  const next = resolveAppConfigValues(session, savedSelections, savedDevValues)
  const mayDevelop = session.default === 'staging'

  const toValue = (name: string, baseValue: unknown): ConfigValue => ({
    name,
    currentValue: session.values[name],
    nextValue: next[name],
    baseValue,
    hasDevValue: Object.hasOwn(savedDevValues, name),
    rejectedDevValue: devValueErrors[name],
  })
  const complete = (row: Omit<ConfigRow, 'isOnDev' | 'isPending'>): ConfigRow => ({
    ...row,
    isOnDev: row.selectedChoice === 'dev',
    isPending:
      row.selectedChoice !== row.currentChoice ||
      row.values.some(({ currentValue, nextValue }) => currentValue !== nextValue),
  })

  const switches = Object.entries(session.switches).map(([id, { label, options }]) =>
    complete({
      id,
      label,
      isSwitch: true,
      choices: [...(mayDevelop ? (['dev'] as const) : []), 'staging', 'prod'],
      currentChoice: session.selections[id] ?? session.default,
      selectedChoice: savedSelections[id] ?? session.default,
      values: Object.entries(options[session.default]).map(([name, value]) => toValue(name, value)),
    }),
  )
  const fixed = Object.entries(session.fixed).map(([name, value]) =>
    complete({
      id: name,
      label: name,
      isSwitch: false,
      choices: mayDevelop ? ['dev', 'fixed'] : [],
      currentChoice: session.selections[name] === 'dev' ? 'dev' : 'fixed',
      selectedChoice: savedSelections[name] === 'dev' ? 'dev' : 'fixed',
      values: [toValue(name, value)],
    }),
  )
  return [...switches, ...fixed]
}

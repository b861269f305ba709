import { z } from 'zod'
import { defineError } from '#core/errors/typed-error.ts'
import type { Update, WalletSyncDataModule } from './data-module.ts'

// biome-ignore lint/suspicious/noExplicitAny: each module has data of its own
type AnyModule = WalletSyncDataModule<any, any, any>
type Modules = Readonly<Record<string, AnyModule>>
type LocalOf<Module> =
  Module extends WalletSyncDataModule<infer Local, infer _, infer __> ? Local : never
type DistantOf<Module> =
  Module extends WalletSyncDataModule<infer _, infer Distant, infer __> ? Distant : never

export type LocalStateOf<All extends Modules> = { [Key in keyof All]: LocalOf<All[Key]> }
/** What the cloud keeps. Members that nobody here knows are carried on as they are. */
export type DistantStateOf<All extends Modules> = {
  [Key in keyof All]?: DistantOf<All[Key]> | null
} & { [unknown: string]: unknown }

export const WalletSyncModuleError = defineError<{ moduleKey: string; failure: string }>(
  'WalletSyncModuleError',
)

type OnModuleError = (moduleKey: string, error: Error) => void

type Changes = Readonly<Record<string, Update<unknown>>>

export type CombinedModules<Local, Distant> = Omit<
  WalletSyncDataModule<Local, Distant, Changes>,
  'schema'
> & { schema: z.ZodType }

/** Runs the modules side by side: bad data of one never holds up the others. */
export function combineWalletSyncModules<All extends Modules>(
  modules: All,
  { onModuleError }: { onModuleError: OnModuleError },
): CombinedModules<LocalStateOf<All>, DistantStateOf<All>> {
  type Distant = DistantStateOf<All>
  const entries = Object.entries(modules)
  const report = reportOnce(onModuleError)

  /** Nothing when the member cannot be read. */
  const read = (key: string, module: AnyModule, distant: Distant | null) => {
    const value = distant?.[key] ?? null
    const { success, error } = value === null ? { success: true } : module.schema.safeParse(value)
    if (!success) report(key, error)
    return success ? { value } : undefined
  }

  return {
    schema: z.object(
      Object.fromEntries(entries.map(([key, { schema }]) => [key, schema.optional()])),
    ),

    diffLocalToDistant(local, distant) {
      const nextState: Record<string, unknown> = { ...distant }
      let hasChanges = false
      for (const [key, module] of entries) {
        const known = read(key, module, distant)
        if (!known) continue
        try {
          const diff = module.diffLocalToDistant(local[key], known.value)
          if (diff.hasChanges) hasChanges = true
          nextState[key] = diff.nextState
        } catch (error) {
          report(key, error)
        }
      }
      return { hasChanges, nextState: nextState as Distant }
    },

    async resolveIncrementalUpdate(local, latest, incoming) {
      const resolve = async ([key, module]: [string, AnyModule]) => {
        const before = read(key, module, latest)?.value ?? null
        const known = read(key, module, incoming)
        if (!known) return [key, { hasChanges: false }] as const
        try {
          const update = module.resolveIncrementalUpdate(local[key], before, known.value)
          return [key, await update] as const
        } catch (error) {
          report(key, error)
          return [key, { hasChanges: false }] as const
        }
      }
      const updates = await Promise.all(entries.map(resolve))
      return updates.some(([, { hasChanges }]) => hasChanges)
        ? { hasChanges: true, update: Object.fromEntries(updates) }
        : { hasChanges: false }
    },

    applyUpdate(local, updates) {
      const apply = ([key, module]: [string, AnyModule]) => {
        const update = updates[key]
        if (!update?.hasChanges) return [key, local[key]]
        try {
          return [key, module.applyUpdate(local[key], update.update)]
        } catch (error) {
          report(key, error)
          return [key, local[key]]
        }
      }
      return Object.fromEntries(entries.map(apply)) as LocalStateOf<All>
    },
  }
}

/** The same data fails at each sync. */
function reportOnce(onModuleError: OnModuleError) {
  const reported = new Set<string>()
  return (moduleKey: string, error: unknown) => {
    const failure = describeFailure(error)
    const id = `${moduleKey} ${failure}`
    if (reported.has(id)) return
    reported.add(id)
    const message = `${moduleKey}: ${failure}`
    onModuleError(
      moduleKey,
      new WalletSyncModuleError(message, { moduleKey, failure }, { cause: error }),
    )
  }
}

function describeFailure(error: unknown): string {
  if (error instanceof z.ZodError) {
    const codes = [...new Set(error.issues.map(({ code }) => code))]
    return `ZodError (${codes.sort((a, b) => a.localeCompare(b)).join(', ')})`
  }
  return error instanceof Error ? error.name : typeof error
}

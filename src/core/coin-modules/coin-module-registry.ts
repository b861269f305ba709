import { registerConfigDefaults } from '#core/config/config-defaults.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import type { CoinModuleDescriptor, TransactionModule } from '#core/model/coin-module-descriptor.ts'

const modules = new Map<string, CoinModuleDescriptor>()
const familyByCurrencyId = new Map<string, string>()
const loads = new Map<string, Promise<unknown>>()

type LoaderName = Extract<keyof CoinModuleDescriptor, `load${string}`>
type Loaded<Name extends LoaderName> = Awaited<ReturnType<NonNullable<CoinModuleDescriptor[Name]>>>

export function registerCoinModules(descriptors: readonly CoinModuleDescriptor[]): void {
  for (const descriptor of descriptors) {
    modules.set(descriptor.family, descriptor)
    for (const id of descriptor.currencyIds) claimCurrency(id, descriptor.family)
    registerConfigDefaults(descriptor.family, descriptor.configDefaults ?? {})
  }
}

/** Otherwise the order of the folders would decide how the currency's accounts are read. */
function claimCurrency(id: string, family: string): void {
  const other = familyByCurrencyId.get(id)
  if (other && other !== family) throw new Error(`"${id}" belongs to "${other}" and to "${family}"`)
  familyByCurrencyId.set(id, family)
}

export function listCoinModules(): CoinModuleDescriptor[] {
  return [...modules.values()]
}

export function findCoinModule(family: string): CoinModuleDescriptor | undefined {
  return modules.get(family)
}

/** The module that serves the currency, whatever family the currency names. */
export function findCoinModuleOf({
  id,
  family,
}: Pick<CryptoCurrency, 'id' | 'family'>): CoinModuleDescriptor | undefined {
  return modules.get(familyByCurrencyId.get(id) ?? family)
}

export function findFamilyOfCurrencyId(currencyId: string): string | undefined {
  return familyByCurrencyId.get(currencyId)
}

/** On the generic bridge, the signer is all the set-up that there is. */
const standIns = ({ loadSigner }: CoinModuleDescriptor): Partial<CoinModuleDescriptor> =>
  loadSigner ? { loadSetup: loadSigner } : {}

/**
 * A part of a family's module, loaded once. Undefined when the family has no such part. A failed
 * load is forgotten, so that the next call tries again.
 */
export async function loadCoinModulePart<Name extends LoaderName>(
  family: string,
  name: Name,
): Promise<Loaded<Name> | undefined> {
  const descriptor = modules.get(family)
  if (!descriptor) throw new Error(`No coin module registered for family "${family}"`)
  const load = (descriptor[name] ?? standIns(descriptor)[name]) as
    | (() => Promise<Loaded<Name>>)
    | undefined
  if (!load) return undefined

  const key = `${family} ${name}`
  const started = loads.get(key) ?? load()
  loads.set(key, started)
  try {
    return (await started) as Loaded<Name>
  } catch (error) {
    if (loads.get(key) === started) loads.delete(key)
    throw error
  }
}

export async function loadCoinTransactionModule(family: string): Promise<TransactionModule> {
  return (await loadCoinModulePart(family, 'loadTransaction')) as TransactionModule
}

/** `local` is the only kind: the API runs in this process. */
export async function getLocalCoinApi(
  familyOrCurrencyId: string,
  _kind: 'local' = 'local',
): Promise<CoinApi> {
  const family = familyByCurrencyId.get(familyOrCurrencyId) ?? familyOrCurrencyId
  const api = await loadCoinModulePart(family, 'loadLocalApi')
  if (!api) throw new Error(`No coin API for "${familyOrCurrencyId}"`)
  return api
}

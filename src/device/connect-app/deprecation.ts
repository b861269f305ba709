import { KovaConfig } from '#core/config/kova-config.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'

/** What the user is about to do with the device. */
export type DeviceFlow = 'send' | 'receive' | 'swap' | 'staking' | 'addAccount' | 'unknown'

type FlowRequest = { transaction?: { mode?: string } | null } | null | undefined

export function getDeviceFlow<Location extends string>(
  location: Location | undefined,
  request: FlowRequest,
  flowByLocation: Partial<Record<Location, DeviceFlow>>,
): DeviceFlow {
  const flow = (location && flowByLocation[location]) || 'unknown'
  const mode = request?.transaction?.mode
  return flow === 'send' && mode !== undefined && mode !== 'send' ? 'staking' : flow
}

export type DeprecationScreen = 'warning' | 'clearSigning' | 'error'

export type DeprecationDecision = {
  screenSequence: DeprecationScreen[]
  currencyName: string
  supportEndDate: Date
  deviceModelId: DeviceModelId
}

type DeprecationRule = {
  /** ISO date. Until then the user is warned, afterwards the device is refused. */
  supportEndDate: string
  /** All of them when absent. */
  flows?: DeviceFlow[]
  currencyNames?: string[]
  /** The device can no longer show what it signs in readable form. */
  losesClearSigning?: boolean
}

/** The rules come with the remote configuration, by device model; the wallet brings none of its own. */
const CONFIG_KEY = 'config_device_deprecation'

export function findDeprecation(
  { flow, currencyName }: { flow: DeviceFlow; currencyName: string },
  deviceModelId: DeviceModelId,
): DeprecationDecision | undefined {
  const rules = KovaConfig.getValueByKey<Record<string, DeprecationRule>>(CONFIG_KEY)
  const rule = rules?.[deviceModelId]
  if (!rule || !includes(rule.flows, flow) || !includes(rule.currencyNames, currencyName)) return
  const supportEndDate = new Date(rule.supportEndDate)
  const screenSequence: DeprecationScreen[] =
    supportEndDate.getTime() <= Date.now()
      ? ['error']
      : ['warning', ...(rule.losesClearSigning ? (['clearSigning'] as const) : [])]
  return { screenSequence, currencyName, supportEndDate, deviceModelId }
}

function includes<Item>(list: Item[] | undefined, item: Item): boolean {
  return !list || list.includes(item)
}

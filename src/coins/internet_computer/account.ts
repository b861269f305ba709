import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'

/** A stake with which its owner votes. Amounts are in the smallest unit, times in seconds. */
export type IcpNeuron = {
  id?: bigint
  /** Where the ledger keeps the stake. */
  accountIdentifier: string
  stake: bigint
  /** Rewards that are not coins yet. */
  maturityE8sEquivalent: bigint
  stakedMaturityE8sEquivalent: bigint
  autoStakeMaturity: boolean
  /** The wait until the stake could be paid out, or its end once it has begun. */
  dissolveState?: { delay: number } | { endsAt: number }
  /** A neuron made of rewards gets its coins then. */
  spawnsAt?: number
  /** The principal that owns it. Others can vote with it. */
  controller?: string
  hotKeys: string[]
  /** Only its owner may know the rewards, the hot keys and whom it follows; the device has not asked yet. */
  isPartlyKnown?: boolean
  followees: { topic: number; followeeIds: bigint[] }[]
}

export type IcpNeurons = {
  fullNeurons: IcpNeuron[]
  /** When the device has last signed the question for all of them; 0 for never. */
  lastUpdatedMSecs: number
}

export type IcpAccount = Account & { neurons?: IcpNeurons }

const none: IcpNeurons = { fullNeurons: [], lastUpdatedMSecs: 0 }

export const getNeurons = (account: object): IcpNeurons => (account as IcpAccount).neurons ?? none

export const findNeuronById = (
  account: object,
  neuronId: string | undefined,
): IcpNeuron | undefined =>
  getNeurons(account).fullNeurons.find(({ id }) => String(id) === neuronId)

type StoredNeurons = { neurons: string; lastUpdated: number }
type IcpAccountRaw = AccountRaw & { neurons?: StoredNeurons }

export const icpRawHooks: AccountRawHooks<IcpAccount> = {
  assignToAccountRaw(account, raw: IcpAccountRaw) {
    assignToAccountRaw(account, raw)
    if (account.neurons) raw.neurons = writeNeurons(account.neurons)
  },
  assignFromAccountRaw(raw: IcpAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    if (raw.neurons) account.neurons = readNeurons(raw.neurons)
  },
}

/** Ids are larger than JSON's numbers. */
const writeNeurons = ({ fullNeurons, lastUpdatedMSecs }: IcpNeurons): StoredNeurons => ({
  neurons: JSON.stringify(fullNeurons, (_key, value) =>
    typeof value === 'bigint' ? { $bigint: String(value) } : value,
  ),
  lastUpdated: lastUpdatedMSecs,
})

function readNeurons({ neurons, lastUpdated }: StoredNeurons): IcpNeurons {
  return {
    fullNeurons: readList(neurons),
    lastUpdatedMSecs: Number.isFinite(lastUpdated) ? lastUpdated : 0,
  }
}

/** What cannot be read is asked for anew: the network has it. */
function readList(text: string): IcpNeuron[] {
  try {
    const list = JSON.parse(text, (_key, value) =>
      typeof value?.$bigint === 'string' ? BigInt(value.$bigint) : value,
    )
    return Array.isArray(list) ? list : []
  } catch {
    return []
  }
}

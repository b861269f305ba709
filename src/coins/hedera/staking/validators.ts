import type { Page, Stake, Validator } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { fetchAccount, readCoins } from '../node/accounts.ts'
import { fetchNodes, type NodeRecord } from '../node/consensus-nodes.ts'

const DAYS = 365
const TINYBARS = 1e8

/** The network's nodes: with each of them coins can be staked. */
export async function getValidators(): Promise<Page<Validator>> {
  const nodes = await fetchNodes()
  return { items: nodes.map(toValidator) }
}

function toValidator(node: NodeRecord): Validator {
  const { node_id, node_account_id, description, stake_rewarded, reward_rate_start } = node
  return {
    id: String(node_id),
    address: node_account_id,
    name: getNodeName(node),
    ...(description && { description }),
    ...(isNumber(stake_rewarded) && { balance: BigInt(stake_rewarded) }),
    apy: (Number(reward_rate_start ?? 0) * DAYS) / TINYBARS,
    details: {
      overstaked: isOverstaked(node),
      activeStakePercentage: computeFilledPercentage(node),
    },
  }
}

const isNumber = (value: number | string | null | undefined): value is number | string =>
  value !== null && value !== undefined && value !== ''

/** Beyond its most, what is staked for rewards brings less. Null when the node does not tell it. */
function isOverstaked({ stake_rewarded, max_stake }: NodeRecord): boolean | null {
  if (!isNumber(stake_rewarded) || !isNumber(max_stake)) return null
  return BigInt(stake_rewarded) >= BigInt(max_stake)
}

/** Of the stake that earns the full reward. */
function computeFilledPercentage({ stake_rewarded, max_stake }: NodeRecord): number {
  const most = Number(max_stake ?? 0)
  return most > 0 ? Math.ceil((Number(stake_rewarded ?? 0) / most) * 100) : 0
}

/** Such as "Hosted by Somebody | Oslo, Norway". */
function getNodeName({ description, node_id }: NodeRecord): string {
  const [host = ''] = (description ?? '').split('|')
  return host.replace(/^\s*hosted\s+(?:by|for)\s+/i, '').trim() || `Node ${node_id}`
}

/** All coins of the account are staked with one node, and can be spent all the same. */
export async function getStakes(address: string): Promise<Page<Stake>> {
  const account = await fetchAccount(address)
  const nodeId = account?.staked_node_id
  if (!account || typeof nodeId !== 'number' || nodeId < 0) return { items: [] }
  // They only tell its name, and whether it still works.
  const nodes = await ifTold(fetchNodes())
  const node = nodes?.find(({ node_id }) => node_id === nodeId)
  const balance = readCoins(account)
  return {
    items: [
      {
        uid: address,
        address,
        ...(node && { delegate: node.node_account_id }),
        // It can still be moved away from a node that is gone.
        state: 'active',
        asset: { type: 'native' },
        amount: balance,
        amountDeposited: balance,
        amountRewarded: BigInt(account.pending_reward ?? 0),
        actions: [],
        details: {
          validatorId: String(nodeId),
          validatorName: node ? getNodeName(node) : `Node ${nodeId}`,
          stakedNodeId: nodeId,
          overstaked: node ? isOverstaked(node) : null,
          ...(nodes && !node && { status: 'inactive' }),
        },
      },
    ],
  }
}

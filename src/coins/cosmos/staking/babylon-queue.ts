import { z } from 'zod'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { lcdPage } from '#core/generic-bridge/reading/cosmos-lcd.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getDenom } from '../config.ts'
import { askNode, askWholeList, getLatestBlock } from '../node/ask-node.ts'
import { BABYLON_UNBONDING_DAYS } from '../node/limits.ts'
import { searchTransactions } from '../node/search-transactions.ts'
import type { Delegation, Holdings, Unbonding } from './stakes.ts'

// Babylon takes the coins as soon as somebody stakes them, but lists them only when the epoch has ended.
// Until then they stand in a queue: an account without it would have lost them.

const EPOCH_BLOCKS = 360
const BLOCK_TIME = 10_000
const UNBONDING_TIME = BABYLON_UNBONDING_DAYS * 24 * 60 * 60 * 1000
const MOST_TRIES = 3

/** `read` gives what the chain lists. */
export async function withQueue(
  context: CoinApiContext,
  address: string,
  read: () => Promise<Holdings>,
): Promise<Holdings> {
  const moment = await readMoment(context).catch((error: unknown) => ({ error }))
  const firstBlock =
    'error' in moment
      ? (await getLatestBlock(context)).height - EPOCH_BLOCKS
      : moment.boundary - EPOCH_BLOCKS + 1
  if (!(await hasStakedSince(context, address, firstBlock))) {
    const { height } = 'error' in moment ? await getLatestBlock(context) : moment
    return withDates(await read(), height)
  }
  if ('error' in moment) throw moment.error

  let before = moment
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const [holdings, queue] = await Promise.all([read(), readQueue(context, address, before.epoch)])
    const after = await readMoment(context)
    // All of it has to belong to one epoch.
    if (after.epoch === before.epoch && isOver(after) === isOver(before)) {
      const dated = withDates(holdings, after.height)
      return isOver(after) ? dated : applyQueue(dated, queue, after)
    }
    before = after
  }
  throw new Error('The epoch changed again and again')
}

type Moment = { height: number; epoch: string; boundary: number }

/** The last block of an epoch carries out what has waited. */
const isOver = ({ height, boundary }: Moment) => height >= boundary

const currentEpoch = z.object({
  current_epoch: z.coerce.string(),
  epoch_boundary: z.coerce.number(),
})

async function readMoment(context: CoinApiContext): Promise<Moment> {
  const path = '/babylon/epoching/v1/current_epoch'
  const [{ height }, { current_epoch: epoch, epoch_boundary: boundary }] = await Promise.all([
    getLatestBlock(context),
    askNode(context, currentEpoch, path),
  ])
  return { height, epoch, boundary }
}

async function hasStakedSince(
  context: CoinApiContext,
  address: string,
  firstBlock: number,
): Promise<boolean> {
  const event = `message.sender='${address}'`
  let isStake = false
  await readAllPages(async (cursor = '1') => {
    const page = Number(cursor)
    const { records, isLast } = await searchTransactions(context, event, firstBlock, page)
    // Whatever else such a record tells: one that cannot be read counts, too.
    isStake = JSON.stringify(records).includes('MsgWrapped')
    return { items: records.slice(0, 1), next: isStake || isLast ? undefined : String(page + 1) }
  })
  return isStake
}

type QueuedMessage = { type: string; fields: Record<string, string> }

const queuedMessages = lcdPage('msgs', z.object({ msg_type: z.string(), msg: z.string() }))

/** What the account has asked for in this epoch, in the order in which it will happen. */
async function readQueue(
  context: CoinApiContext,
  address: string,
  epoch: string,
): Promise<QueuedMessage[]> {
  const path = `/babylon/epoching/v1/epochs/${epoch}/messages`
  const messages = await askWholeList(context, queuedMessages, path)
  return messages
    .map(({ msg_type, msg }) => ({
      type: msg_type.split('.').at(-1) ?? '',
      // `delegator_address:"bbn1…" amount:<denom:"ubbn" amount:"5" > `
      fields: Object.fromEntries(
        [...msg.matchAll(/(\w+):"([^"]*)"/g)].map(found => found.slice(1)),
      ),
    }))
    .filter(
      ({ fields }) =>
        fields.delegator_address === address && fields.denom === getDenom(context.currencyId),
    )
}

function applyQueue(
  { delegations, unbondings }: Holdings,
  queue: QueuedMessage[],
  { height, boundary }: Pick<Moment, 'height' | 'boundary'>,
): Holdings {
  const staked = new Map(delegations.map(({ validator, amount }) => [validator, amount]))
  const leaving: Unbonding[] = []
  const queuedMoves: Holdings['queuedMoves'] = []
  const add = (validator: string, amount: bigint) =>
    staked.set(validator, (staked.get(validator) ?? 0n) + amount)
  const take = (validator: string, wanted: bigint) => {
    const held = staked.get(validator) ?? 0n
    const taken = wanted < held ? wanted : held
    staked.set(validator, held - taken)
    return taken
  }
  const completionDate = new Date(Date.now() + BLOCK_TIME * (boundary - height) + UNBONDING_TIME)

  for (const { type, fields } of queue) {
    const { validator_address: validator = '', amount: text = '' } = fields
    const { validator_src_address: source = '', validator_dst_address: target = '' } = fields
    const amount = BigInt(text)
    if (type === 'MsgDelegate') add(validator, amount)
    if (type === 'MsgBeginRedelegate') {
      const moved = take(source, amount)
      add(target, moved)
      if (moved > 0n) {
        queuedMoves.push({
          validatorSrcAddress: source,
          validatorDstAddress: target,
          amount: toBigNumber(moved),
          completionDate,
        })
      }
    }
    if (type !== 'MsgUndelegate') continue
    const taken = take(validator, amount)
    if (taken > 0n) {
      leaving.push({ validator, amount: taken, completionDate, creationHeight: boundary })
    }
  }
  return {
    delegations: [...staked]
      .map(([validator, amount]): Delegation => ({ validator, amount }))
      .filter(({ amount }) => amount > 0n),
    unbondings: [...unbondings, ...leaving],
    queuedMoves,
  }
}

/** The chain names the latest date; Bitcoin is faster. */
const withDates = ({ delegations, unbondings }: Holdings, height: number): Holdings => ({
  delegations,
  unbondings: unbondings.map(unbonding => {
    const passed = BLOCK_TIME * Math.max(0, height - unbonding.creationHeight)
    const left = Math.max(0, UNBONDING_TIME - passed)
    return { ...unbonding, completionDate: new Date(Date.now() + left) }
  }),
})

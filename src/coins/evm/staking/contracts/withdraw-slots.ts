import { isStakingIntent } from '#core/generic-bridge/transaction-intent.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { MONAD } from '../../chain-ids.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import type { EvmIntent } from '../../intent.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { monadStaking } from './contract-interfaces.ts'
import { type Caller, readContract, skipRefusal } from './read-contract.ts'
import { MONAD_STAKING_CONTRACT } from './staking-config.ts'

/** What is taken back from a validator waits in one of 256 slots. */
export type WithdrawSlot = { withdrawId: number; amount: bigint; epoch: bigint }
type SlotOwner = { valId: bigint; delegator: string }

const BATCHES = [0, 128]
const BATCH_SIZE = 128

/** Each taking back needs a slot of its own. */
export async function prepareMonadUndelegateIntent(
  config: EvmCurrencyConfig,
  intent: EvmIntent,
  logger: Logger,
): Promise<EvmIntent> {
  const { mode, valId, withdrawId, sender } = intent
  const needsSlot = config.chainId === MONAD && isStakingIntent(intent) && mode === 'undelegate'
  if (!needsSlot || withdrawId || !valId) return intent
  const slot = await findFirstFreeWithdrawId(config, valId, sender, logger)
  if (slot === undefined)
    throw new Error(
      'No free Monad withdraw slot: all slots (0–255) are in use for this validator. Withdraw a completed undelegation before undelegating again.',
    )
  return { ...intent, withdrawId: String(slot) }
}

export async function findFirstFreeWithdrawId(
  config: EvmCurrencyConfig,
  valId: string,
  delegator: string,
  logger: Logger,
): Promise<number | undefined> {
  const owner = { valId: BigInt(valId), delegator }
  const message = 'findFirstFreeWithdrawId: getWithdrawalRequest call failed'
  for (const start of BATCHES) {
    const slots = await readSlots(getNodeApi(config, logger), owner, start, logger, message)
    const free = slots.find(slot => slot && !isWithdrawSlotUsed(slot))
    if (free) return free.withdrawId
  }
  return undefined
}

export async function fetchWithdrawalRequests(
  node: Caller,
  owner: SlotOwner,
  logger: Logger,
): Promise<WithdrawSlot[]> {
  const message = 'fetchWithdrawalRequests: getWithdrawalRequest call failed'
  const used: WithdrawSlot[] = []
  for (const start of BATCHES) {
    const slots = await readSlots(node, owner, start, logger, message)
    const told = slots.filter(slot => slot !== undefined)
    const own = told.filter(isWithdrawSlotUsed)
    // Some nodes refuse whatever is unused. From others, a refusal would hide coins.
    if (told.length < slots.length && own.length < told.length)
      throw new UnexpectedHttpAnswer('The node does not tell all that is on its way back')
    used.push(...own)
  }
  return used
}

function isWithdrawSlotUsed({ amount, epoch }: WithdrawSlot): boolean {
  return amount !== 0n || epoch !== 0n
}

function readSlots(
  node: Caller,
  { valId, delegator }: SlotOwner,
  start: number,
  logger: Logger,
  message: string,
): Promise<(WithdrawSlot | undefined)[]> {
  const read = async (withdrawId: number): Promise<WithdrawSlot> => {
    const [amount, , epoch] = await readContract(node, MONAD_STAKING_CONTRACT, {
      abi: monadStaking,
      functionName: 'getWithdrawalRequest',
      args: [valId, delegator as `0x${string}`, withdrawId],
    })
    return { withdrawId, amount, epoch }
  }
  const ids = Array.from({ length: BATCH_SIZE }, (_, index) => start + index)
  return Promise.all(
    ids.map(withdrawId =>
      skipRefusal(read(withdrawId), logger, message, { valId: String(valId), withdrawId }),
    ),
  )
}

import { APT, getHolding, getNextUnlock, getStake, getStore, type State } from './state.ts'

export type Call = {
  function: string
  typeArguments: string[]
  /** Each in the chain's binary form. */
  args: Uint8Array[]
}
type Effects = { events: object[]; changes: object[]; touched: Set<string> }
type Run = Effects & { state: State; sender: string }

/** Undoes everything that the transaction did, and costs its fee. */
export class MoveAbort extends Error {}

const MINIMUM_STAKE = 10n * 100_000_000n

/** Runs a transaction on the state, and tells what happened as nodes do. */
export function runCall(state: State, sender: string, call: Call): Effects & { gas: bigint } {
  const work = functions.get(call.function)
  if (!work) throw new MoveAbort(`LINKER_ERROR: no function ${call.function}`)
  const run: Run = { state, sender, events: [], changes: [], touched: new Set([sender]) }
  const gas = work(run, call)
  return { ...run, gas }
}

type Work = (run: Run, call: Call) => bigint

const readAddress = (bytes: Uint8Array = new Uint8Array()) =>
  `0x${Buffer.from(bytes).toString('hex')}`
const readAmount = (bytes: Uint8Array = new Uint8Array(8)) => Buffer.from(bytes).readBigUInt64LE()

/** The arguments as JSON has them. */
export const describeArguments = ({ args }: Call): unknown[] =>
  args.map(bytes => (bytes.length === 8 ? String(readAmount(bytes)) : readAddress(bytes)))

const functions = new Map<string, Work>([
  [
    '0x1::aptos_account::transfer_coins',
    (run, { typeArguments: [coin = ''], args: [to, amount] }) => {
      const asset = coin === '0x1::aptos_coin::AptosCoin' ? APT : coin
      return transfer(run, readAddress(to), asset, readAmount(amount))
    },
  ],
  [
    '0x1::primary_fungible_store::transfer',
    (run, { args: [asset, to, amount] }) =>
      transfer(run, readAddress(to), readAddress(asset), readAmount(amount)),
  ],
  ['0x1::delegation_pool::add_stake', stakeWith(addStake)],
  ['0x1::delegation_pool::unlock', stakeWith(unlock)],
  ['0x1::delegation_pool::reactivate_stake', stakeWith(reactivate)],
  ['0x1::delegation_pool::withdraw', stakeWith(withdraw)],
])

function transfer(run: Run, recipient: string, asset: string, amount: bigint): bigint {
  const isNew = getHolding(run.state, recipient, asset) === 0n
  move(run, run.sender, asset, -amount)
  move(run, recipient, asset, amount)
  return isNew ? 550n : 12n
}

/** Coins of the older kind have their events, and so have all others. */
function move({ state, events, changes, touched }: Run, owner: string, id: string, amount: bigint) {
  const held = getHolding(state, owner, id) + amount
  if (held < 0n) {
    throw new MoveAbort('Move abort in 0x1::fungible_asset: EINSUFFICIENT_BALANCE(0x10004)')
  }
  state.holdings.set(`${owner} ${id}`, held)
  touched.add(owner)
  const size = String(amount < 0n ? -amount : amount)
  const write = (address: string, type: string, data: object) =>
    changes.push({ type: 'write_resource', address, data: { type, data } })
  if (id.includes('::')) {
    const handle = (creation_num: string) => ({ guid: { id: { addr: owner, creation_num } } })
    write(shorten(owner), `0x1::coin::CoinStore<${id}>`, {
      coin: { value: String(held) },
      deposit_events: handle('4'),
      withdraw_events: handle('5'),
    })
    const guid = { account_address: shorten(owner), creation_number: amount < 0n ? '5' : '4' }
    const type = `0x1::coin::${amount < 0n ? 'Withdraw' : 'Deposit'}Event`
    events.push({ type, guid, data: { amount: size } })
    return
  }
  const store = getStore(owner, id)
  write(store, '0x1::object::ObjectCore', { owner: shorten(owner) })
  write(store, '0x1::fungible_asset::FungibleStore', {
    balance: String(held),
    metadata: { inner: shorten(id) },
  })
  const type = `0x1::fungible_asset::${amount < 0n ? 'Withdraw' : 'Deposit'}`
  events.push({ type, guid: nobody, data: { store, amount: size } })
}

const nobody = { account_address: '0x0', creation_number: '0' }

/** Nodes leave out the zeros at the front. */
export const shorten = (address: string): string => address.replace(/^0x0+(?=.)/, '0x')

type Taken = { pool: string; amount: bigint; stake: ReturnType<typeof getStake> }

/** Nothing to do for an amount of 0, which is cheap. */
function stakeWith(work: (run: Run, taken: Taken) => void): Work {
  return (run, { args: [address, units] }) => {
    const { state, sender, touched } = run
    const pool = readAddress(address)
    const amount = readAmount(units)
    if (amount === 0n) return 5n
    const stake = getStake(state, pool, sender)
    work(run, { pool, amount, stake })
    state.stakes.set(`${pool} ${sender}`, stake)
    touched.add(pool)
    return 900n
  }
}

const report = ({ events, sender }: Run, name: string, pool: string, amounts: object) =>
  events.push({
    type: `0x1::delegation_pool::${name}`,
    guid: nobody,
    data: { pool_address: shorten(pool), delegator_address: shorten(sender), ...amounts },
  })

function addStake(run: Run, { pool, amount, stake }: Taken): void {
  if (stake.active + amount < MINIMUM_STAKE) {
    throw new MoveAbort('EDELEGATOR_ACTIVE_BALANCE_TOO_LOW(0x10008)')
  }
  move(run, run.sender, APT, -amount)
  move(run, pool, APT, amount)
  stake.active += amount
  report(run, 'AddStake', pool, { amount_added: String(amount), add_stake_fee: '0' })
}

function unlock(run: Run, { pool, amount, stake }: Taken): void {
  if (amount > stake.active) throw new MoveAbort('ENOT_ENOUGH_ACTIVE_STAKE')
  stake.active -= amount
  stake.pendingInactive += amount
  stake.endsAt = getNextUnlock()
  report(run, 'UnlockStake', pool, { amount_unlocked: String(amount) })
}

function reactivate(run: Run, { pool, amount, stake }: Taken): void {
  if (amount > stake.pendingInactive) throw new MoveAbort('ENOT_ENOUGH_PENDING_INACTIVE_STAKE')
  stake.pendingInactive -= amount
  stake.active += amount
  report(run, 'ReactivateStake', pool, { amount_reactivated: String(amount) })
}

function withdraw(run: Run, { pool, amount, stake }: Taken): void {
  if (amount > stake.inactive) throw new MoveAbort('ENOT_ENOUGH_INACTIVE_STAKE')
  stake.inactive -= amount
  move(run, pool, APT, -amount)
  move(run, run.sender, APT, amount)
  report(run, 'WithdrawStake', pool, { amount_withdrawn: String(amount) })
}

import { afterEach, expect, test, vi } from 'vitest'
import { getNeurons, type IcpNeurons } from '#coins/internet_computer/account.ts'
import type { TopicName } from '#coins/internet_computer/staking/neurons.ts'
import type { IcpTransaction } from '#coins/internet_computer/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { friend, governance, ledger, owner } from '../internet_computer.ts'
import { clock } from './clock.ts'
import { neuronAccount, subaccountOf } from './governance.ts'
import { principalAt } from './icp-app.ts'

afterEach(() => {
  Object.assign(clock, { difference: 0, indexDelay: 3000 })
  vi.unstubAllGlobals()
})

const icp = (amount: number) => new BigNumber(amount).shiftedBy(8)

async function open() {
  holdClock()
  const wallet = await openTestWallet('internet_computer')
  const bench = followAccount<IcpTransaction>(wallet, (await wallet.scan())[0])
  const neurons = () =>
    getNeurons(bench.account).fullNeurons.map(({ id, stake, dissolveState }) => [
      String(id),
      Number(stake) / 1e8,
      dissolveState && 'delay' in dissolveState ? dissolveState.delay / 86_400 : 'dissolving',
    ])
  /** A call about a neuron, whose outcome the dialog takes over. */
  const manage = async (patch: Partial<IcpTransaction>) => {
    const { extra } = await bench.send(patch)
    bench.account = { ...bench.account, neurons: extra.neurons } as Account
    const known = neurons()
    // The network tells the same.
    await bench.wait()
    expect(neurons()).toEqual(known)
    expect(bench.account.pendingOperations).toEqual([])
    return extra
  }
  return Object.assign(bench, { neurons, manage })
}

/** Nobody counts what reaches a neuron: neither by its number, nor by its name. */
function refuseClaims(calls = /claim_or_refresh/): void {
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const body = await new Response(init?.body).text()
    if (calls.test(body)) return new Response('busy', { status: 400 })
    return fetch(input, init)
  })
}

test('a stake becomes a neuron even when nobody counts it at first, and comes back', async () => {
  const bench = await open()
  const { manage, send, wait, prepare, neurons } = bench
  // One was staked elsewhere. The history tells its number, so the wallet finds it without the device.
  await wait()
  const [[older = '']] = neurons() as [[string]]
  expect(neurons()).toEqual([[older, 25, 180]])

  const little = await prepare({ mode: 'create_neuron', amount: icp(0.9) })
  expect(little.errors.amount?.name).toBe('StakeBelowMinimum')
  const own = await prepare({ recipient: bench.account.freshAddress.toUpperCase(), amount: icp(1) })
  expect(own.errors.recipient?.name).toBe('InvalidAddressBecauseDestinationIsAlsoSource')

  refuseClaims()
  const staked = await send({ mode: 'create_neuron', amount: icp(10) })
  expect(staked).toMatchObject({ type: 'STAKE_NEURON' })
  expect(staked.extra.createdNeuronId).toBeUndefined()
  vi.unstubAllGlobals()
  const { balance } = bench.account
  await wait()
  expect(balance.minus(bench.account.balance)).toEqual(icp(10.0001))
  const [, [id = '']] = neurons() as [unknown, [string]]
  expect(neurons()).toEqual([
    [older, 25, 180],
    [id, 10, 0],
  ])

  // The wallet ends before the top-up counts, and is opened days later.
  refuseClaims(/claim_or_refresh|manage_neuron/)
  await send({ mode: 'increase_stake', neuronId: id, amount: icp(2.5) })
  vi.unstubAllGlobals()
  await wait(3 * 86_400_000)
  expect(bench.account.operations[0]).toMatchObject({ type: 'TOP_UP_NEURON' })
  expect(neurons()[1]).toEqual([id, 12.5, 0])

  // The device signs a question that tells all, and each action changes what it tells.
  const day = 86_400
  await manage({ mode: 'list_neurons' })
  expect(getNeurons(bench.account).fullNeurons[0]).toMatchObject({
    maturityE8sEquivalent: 340_000_000n,
    followees: [{ topic: 4, followeeIds: [27n] }],
  })
  await manage({ mode: 'set_dissolve_delay', neuronId: id, dissolveDelay: String(30 * day) })
  expect(neurons()[1]).toEqual([id, 12.5, 30])
  const { createdNeuronId } = await manage({
    mode: 'split_neuron',
    neuronId: id,
    amount: icp(4),
  })
  expect(neurons().slice(1)).toEqual([
    [id, 8.5, 30],
    [createdNeuronId, 3.9999, 30],
  ])
  await manage({ mode: 'stake_maturity', neuronId: older, percentageToStake: '50' })
  expect(getNeurons(bench.account).fullNeurons[0]).toMatchObject({
    maturityE8sEquivalent: 170_000_000n,
    stakedMaturityE8sEquivalent: 170_000_000n,
  })
  await manage({ mode: 'start_dissolving', neuronId: id })
  expect(neurons()[1]).toEqual([id, 8.5, 'dissolving'])

  const early = bench.send({ mode: 'disburse', neuronId: id })
  await expect(early).rejects.toMatchObject({ name: 'ICPGovernanceRejected' })
  vi.setSystemTime(Date.now() + 31 * day * 1000)
  await wait()
  const before = bench.account.balance
  await manage({ mode: 'disburse', neuronId: id })
  expect(bench.account.balance.minus(before)).toEqual(icp(8.4999))

  // Once dissolved, staked rewards are plain ones, and the stake is what was paid in.
  await manage({ mode: 'start_dissolving', neuronId: older })
  await wait(181 * day * 1000)
  expect(getNeurons(bench.account).fullNeurons[0]).toMatchObject({
    stake: 2_500_000_000n,
    maturityE8sEquivalent: 340_000_000n,
    stakedMaturityE8sEquivalent: 0n,
  })
  await bench.sandbox.stop()
})

test('a computer whose clock is wrong pays all the same, and forged answers are refused', async () => {
  const bench = await open()
  clock.difference = -20 * 60_000
  await bench.wait()
  const { hash } = await bench.send({ recipient: friend, amount: icp(1) })
  await bench.wait()
  expect(bench.account.operations[0]).toMatchObject({ hash, type: 'OUT' })

  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const answer = await fetch(input, init)
    const bytes = new Uint8Array(await answer.arrayBuffer())
    const isQuery = String(input instanceof Request ? input.url : input).endsWith('/query')
    if (isQuery) bytes[bytes.length - 1] = (bytes.at(-1) ?? 0) ^ 1
    return new Response(bytes, answer)
  })
  await expect(bench.sync(bench.account)).rejects.toThrow()
  vi.stubGlobal('fetch', async () => new Response('', { status: 429 }))
  await expect(bench.sync(bench.account)).rejects.toMatchObject({ name: 'ExplorerRateLimitError' })
  await bench.sandbox.stop()
})

test('who signs too late is told so', async () => {
  const { account, bridge, prepare, sign, sandbox } = await open()
  const { transaction } = await prepare({ recipient: friend, amount: icp(1) })
  const signedOperation = await sign(account, transaction)
  vi.setSystemTime(Date.now() + 5 * 60_000)
  await expect(bridge.broadcast({ account, signedOperation })).rejects.toMatchObject({
    name: 'TransactionExpired',
  })
  await sandbox.stop()
})

test('a payment that an index far behind the ledger does not tell is not taken for lost', async () => {
  const bench = await open()
  const { bridge } = bench
  const { transaction } = await bench.prepare({ recipient: friend, amount: icp(1) })
  const signedOperation = await bench.sign(bench.account, transaction)
  let written = bench.account
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    written = bench.account
    return fetch(input, init)
  })
  await bridge.broadcast({ account: bench.account, signedOperation })
  vi.unstubAllGlobals()
  // The page has ended before the answer came, and starts again an hour later.
  bench.account = written
  vi.setSystemTime(Date.now() + 3_600_000)
  clock.indexDelay = 2 * 3_600_000
  await bridge.settleSending(bench.account.id)
  expect(bench.account.pendingOperations).toHaveLength(1)

  clock.indexDelay = 3000
  expect(await bridge.settleSending(bench.account.id)).toMatchObject([{ type: 'OUT' }])
  await bench.wait()
  expect(bench.account.pendingOperations).toEqual([])
  await bench.sandbox.stop()
})

test('what others do with a neuron is told while nobody counts the payments to it', async () => {
  const { send, wait, neurons, manage, sandbox } = await open()
  await wait()
  const [[id, stake] = ['', 0]] = neurons() as [string, number][]
  await manage({ mode: 'set_dissolve_delay', neuronId: id, dissolveDelay: '2592000' })
  refuseClaims()
  await send({ mode: 'increase_stake', neuronId: id, amount: icp(1) })
  // The outcome is not taken over, as if another wallet had done it.
  await send({ mode: 'start_dissolving', neuronId: id })
  await wait()
  expect(neurons()).toContainEqual([id, stake + 1, 'dissolving'])
  await sandbox.stop()
})

test('who may vote with the neuron of somebody else chooses whom it follows', async () => {
  const other = principalAt([7])
  ledger.pay('mint', neuronAccount(subaccountOf(other, 5n)), 3_000_000_000n)
  governance.stake(other, 5n, { hotKeys: [owner] })
  const { send, sandbox } = await open()
  const find = async () => {
    // In the same moment it would be the same question, which has its answer.
    vi.setSystemTime(Date.now() + 1000)
    const { extra } = await send({ mode: 'list_neurons' })
    const { fullNeurons }: IcpNeurons = extra.neurons
    return fullNeurons.find(({ controller }) => controller === other.toText())
  }
  const neuronId = String((await find())?.id)
  const follow = (followTopic: TopicName) =>
    send({ mode: 'follow', neuronId, followeesIds: ['27'], followTopic })
  await follow('Governance')
  expect((await find())?.followees).toEqual([{ topic: 4, followeeIds: [27n] }])
  await expect(follow('NeuronManagement')).rejects.toMatchObject({ name: 'ICPGovernanceRejected' })
  await sandbox.stop()
})

/**
 * Stands in for the closed Zcash library. It builds, proves and decrypts nothing: its "transactions"
 * are the requests themselves, and a scan tells a story that is written down here. It imports nothing
 * but Node's own modules, since the wallet loads it as a file of its own.
 */
import { createHash } from 'node:crypto'

/** Of a seed that everybody knows. */
export const VIEWING_KEY =
  'uview13258q07j0xa7jm506kfa0d8ee9p4eyjujqpldhfhyljj5cvh7c9tdxvnjjxjypwek0lf59ueksvu5ygnngfz53dt43hk02w7yhcameewgpdp6d3r9sf7ectu5kdehej800gltwwhm2ctslnvp6xf5dag0hujwj7uffulsk76pfs5lvu90s4vxsr0h0dvgj5dtsxddmv82wgx4qzvlfd5sjj66nadg5wyxl5dxd5a2nxy4gw92zw9npaa8xlkmranrnedwwendyzzjfqh2pqeq6vq78uht704damae5kuzuqfhf00fcwl2rgkpauudzcen6z8alsmw48mnw5528yu3a57q6el0xt8msuszcmjmhe6cmrhu0hw26p09q6utx76mpw5z5rrw77vw56l6emw9966e3p0rmulnqmy5q934frj3x92603urwuv5mzq68pvpuqz7x7za4us8wp3lcuxcg6secd82gttqysautgs7fxz96x7vgq32690'
export const SHIELDED_ADDRESS =
  'u1pg2aaph7jp8rpf6yhsza25722sg5fcn3vaca6ze27hqjw7jvvhhuxkpcg0ge9xh6drsgdkda8qjq5chpehkcpxf87rnjryjqwymdheptpvnljqqrjqzjwkc2ma6hcq666kgwfytxwac8eyex6ndgr6ezte66706e3vaqrd25dzvzkc69kw0jgywtd0cmq52q5lkw6uh7hyvzjse8ksx'

/** Tests go faster. */
export const pace = { milliseconds: 400 }

const BLOCK = 75_000
const DAY = 24 * 3_600_000
/** The shielded pool's first block: the sandbox's chain is always longer. */
const FIRST = { height: 2_000_000, time: Date.UTC(2026, 6, 28) }

/** @param {number} time */
const heightAt = time => FIRST.height + Math.max(0, Math.floor((time - FIRST.time) / BLOCK))

/** @param {string} text */
const hashOf = text => createHash('sha256').update(text).digest('hex')

/** @param {unknown} value */
const toHex = value => Buffer.from(JSON.stringify(value)).toString('hex')

/** @param {string} hex */
const fromHex = hex => JSON.parse(Buffer.from(hex, 'hex').toString())

/** @typedef {{ type: string, amount: number, memo?: string, spent?: boolean }} Output */
/** @typedef {{ name: string, time: number, outputs: Output[], spends?: string[], transparentOut?: number, fee?: string }} Chapter */

/** @returns {Chapter[]} */
function tellStory() {
  const today = Math.floor(Date.now() / DAY) * DAY
  return [
    {
      name: 'salary',
      time: FIRST.time + 30 * DAY, // early in every scan, however long the chain has grown
      outputs: [
        {
          type: 'incoming',
          amount: 250_000_000,
          memo: 'Thank you for the translation',
          spent: true,
        },
      ],
    },
    {
      name: 'rent',
      time: today - 12 * DAY,
      outputs: [
        { type: 'outgoing', amount: 90_000_000, memo: 'Rent' },
        { type: 'internal', amount: 159_990_000 },
      ],
    },
    {
      name: 'gift',
      time: today,
      outputs: [{ type: 'incoming', amount: 42_000_000, memo: 'Happy birthday!' }],
    },
  ]
}

/** What was sent since the start. @type {Chapter[]} */
const sent = []

/** @param {Chapter} chapter */
function toTransaction({ name, time, outputs, transparentOut, fee = '10000' }) {
  const height = heightAt(time)
  return {
    ...{
      id: hashOf(name),
      hex: toHex(name),
      blockHeight: height,
      blockHash: hashOf(`block ${height}`),
    },
    timestamp: Math.floor(time / 1000),
    fee,
    hasTransparentInputs: false,
    ...(transparentOut && { transparentOut: String(transparentOut) }),
    decryptedData: {
      orchard_outputs: [],
      sapling_outputs: [],
      ironwood_outputs: outputs.map(({ type, amount, memo = '', spent = false }, position) => ({
        amount: String(amount),
        memo,
        transfer_type: type,
        is_spent: spent,
        position,
        nullifier: hashOf(`${name} ${position}`),
        rho: hashOf('rho'),
        rseed: hashOf('rseed'),
        cmx: hashOf('cmx'),
        recipient: hashOf(name) + hashOf(name).slice(0, 22),
      })),
    },
  }
}

const STEPS = 8

/**
 * @param {{ startHeight: number }} request
 * @param {(result: object) => void} onResult
 * @param {AbortSignal} signal
 */
export async function startSync({ startHeight }, onResult, signal) {
  const tip = heightAt(Date.now())
  const total = Math.max(0, tip - startHeight + 1)
  const chapters = [...tellStory(), ...sent]
  let done = 0
  for (let step = 1; step <= STEPS; step++) {
    await new Promise(resolve => setTimeout(resolve, pace.milliseconds))
    if (signal.aborted) return
    const processed = Math.round((total * step) / STEPS)
    const found = chapters.filter(({ time }) => {
      const place = heightAt(time) - startHeight
      return place >= done && place < processed
    })
    done = processed
    onResult({
      processedBlocks: processed,
      remainingBlocks: total - processed,
      lastProcessedBlock: startHeight + processed - 1,
      transactions: found.map(toTransaction),
      spentKnownNullifiers: found.flatMap(({ spends = [] }) => spends),
    })
  }
}

/** @param {{ network: string }} _endpoint @param {string} date */
export const findBlockHeightAtDate = (_endpoint, date) => heightAt(Date.parse(date))

/** @param {string} ufvk */
export function deriveShieldedAddress(ufvk) {
  if (ufvk !== VIEWING_KEY) throw new Error('The sandbox only knows the key of its own device')
  return SHIELDED_ADDRESS
}

/** The explorer's own figures are right for all that the sandbox's chain has. */
export const transactionDetails = () => []

/** @typedef {{ amountZat: string, feeZat: string, recipient: string, memo?: string, transparentInputs: object[], notes: { nullifier: string, amount: string }[] }} Payment */

/** @param {Payment} request */
export function buildIronwoodTransaction(request) {
  if (request.transparentInputs.length > 0)
    throw new Error('The sandbox cannot move coins from its chain to the private balance')
  const nActionsIronwood = Math.max(2, request.notes.length)
  return {
    ...{
      pcztHex: toHex(request),
      feeZat: Number(request.feeZat),
      anchorHeight: heightAt(Date.now()),
    },
    nActionsIronwood,
    nTransparentInputs: 0,
    nTransparentOutputs: 0,
  }
}
export const buildTransaction = buildIronwoodTransaction

/** @param {string} pcztHex */
export function parsePczt(pcztHex) {
  /** @type {Payment} */
  const { amountZat, feeZat, notes } = fromHex(pcztHex)
  /** @param {string} name @param {number} length */
  const bytes = (name, length) =>
    hashOf(name)
      .repeat(Math.ceil(length / 32))
      .slice(0, 2 * length)
  const actions = Array.from({ length: Math.max(2, notes.length) }, (_, index) => ({
    ...{
      spendValue: BigInt(notes[index]?.amount ?? 0),
      value: BigInt(index === 0 ? amountZat : 0),
    },
    ...{
      cvNet: bytes('cv', 32),
      nullifier: notes[index]?.nullifier ?? bytes(`dummy ${index}`, 32),
    },
    rk: bytes('rk', 32),
    spendRecipient: bytes('own', 43),
    spendRho: bytes('rho', 32),
    spendRseed: bytes('rseed', 32),
    alpha: bytes('alpha', 32),
    cmx: bytes('cmx', 32),
    signingPath: '03800000208000008580000000',
    seedFingerprint: bytes('seed', 32),
    ephemeralKey: bytes('key', 32),
    encCiphertext: bytes('note', 580),
    outCiphertext: bytes('out', 80),
    recipient: bytes('payee', 43),
    rseed: bytes('new', 32),
    rcv: bytes('rcv', 32),
  }))
  const ironwoodBundle = {
    valueBalance: BigInt(feeZat),
    flags: 3,
    anchor: bytes('anchor', 32),
    actions,
  }
  return { global: {}, transparentInputs: [], transparentOutputs: [], ironwoodBundle }
}

/** @param {{ pcztHex: string, ironwoodSignatures: string[] }} request */
export function finalizeTransaction({ pcztHex, ironwoodSignatures }) {
  const { actions } = parsePczt(pcztHex).ironwoodBundle
  if (ironwoodSignatures.length !== actions.length) throw new Error('A signature is missing')
  return pcztHex
}

/** @param {string} _grpcUrl @param {string} hex */
export function broadcastTransaction(_grpcUrl, hex) {
  /** @type {Payment} */
  const { amountZat, feeZat, memo, notes, recipient } = fromHex(hex)
  const amount = Number(amountZat)
  const change = notes.reduce((sum, note) => sum + Number(note.amount), -amount - Number(feeZat))
  const isTransparent = recipient.startsWith('t')
  const name = `${hex} ${sent.length}`
  sent.push({
    name,
    // The next block takes it: scans may have gone past this one.
    time: Date.now() + BLOCK,
    spends: notes.map(({ nullifier }) => nullifier),
    ...(isTransparent && { transparentOut: amount }),
    fee: feeZat,
    outputs: [
      ...(isTransparent ? [] : [{ type: 'outgoing', amount, memo }]),
      ...(change > 0 ? [{ type: 'internal', amount: change }] : []),
    ],
  })
  return hashOf(name)
}

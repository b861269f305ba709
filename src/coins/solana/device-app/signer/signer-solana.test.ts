import { createPublicKey, verify } from 'node:crypto'
import { base58, base64, base64urlnopad } from '@scure/base'
import {
  AccountRole,
  address,
  appendTransactionMessageInstructions,
  type Blockhash,
  compileTransaction,
  createNoopSigner,
  createTransactionMessage,
  getOffchainMessageEnvelopeDecoder,
  type Instruction,
  pipe,
  setTransactionMessageFeePayer,
  setTransactionMessageLifetimeUsingBlockhash,
} from '@solana/kit'
import { getTransferSolInstruction } from '@solana-program/system'
import {
  findAssociatedTokenPda,
  getApproveCheckedInstruction,
  getCreateAssociatedTokenIdempotentInstruction,
  getTransferCheckedInstruction,
} from '@solana-program/token'
import { firstValueFrom } from 'rxjs'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { SigningEvent } from '#clear-signing/core/signing-events.ts'
import {
  type AskService,
  askService,
  readSigningServicesConfig,
  type ServiceRequest,
} from '#clear-signing/core/signing-services.ts'
import { createSolanaContextModule } from '#clear-signing/solana.ts'
import { setEnv } from '#core/env/env.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { actionOutput } from '#device/device-actions/action-output.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import { namedAddress } from '#sandbox/families/solana/description-services.ts'
import { encodeRecord } from '#sandbox/families/solana/descriptors.ts'
import { usdc } from '#sandbox/families/solana/tokens.ts'
import { friend, owner } from '#sandbox/families/solana.ts'
import { signData } from '#sandbox/services/signed-data.ts'
import { TOKEN_PROGRAM_ADDRESS } from '../../node/program-ids.ts'
import { createSolanaSigner } from '../../signer.ts'
import type { SigningFeature } from './sign-transaction.ts'
import { createSignerSolana } from './signer-solana.ts'

const path = "44'/501'/0'"
const payer = createNoopSigner(address(owner))
const mint = address(usdc.contractAddress)
const lifetime = { blockhash: owner as Blockhash, lastValidBlockHeight: 1n }

let bench: SandboxWithKit
let session: KitSession
const reports: SigningEvent[] = []
beforeAll(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ apps: ['Solana'] })
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  session = { dmk: bench.kit, sessionId: await bench.kit.connect(device) }
})
afterAll(() => bench.stop())

/** The services know what they are given here, besides all that the sandbox has. */
function signerWith(
  answer: (request: ServiceRequest) => unknown = () => undefined,
  disabledFeatures?: SigningFeature[],
) {
  const ask: AskService = async request => answer(request) ?? askService(request)
  const contextModule = createSolanaContextModule(readSigningServicesConfig(), ask)
  const signReport = async (event: SigningEvent) => void reports.push(event)
  return createSignerSolana(session, { ...contextModule, signReport }, disabledFeatures)
}

/** The answer, and all that the device showed on the way; its user agrees to everything. */
async function agree<Output>(running: Parameters<typeof actionOutput<Output>>[0]) {
  const shown: string[] = []
  const approval = setInterval(() => {
    const { question } = bench.device.screen()
    if (!question) return
    shown.push(question.title, ...(question.lines ?? []))
    bench.device.approve()
  }, 5)
  const output = await actionOutput(running).finally(() => clearInterval(approval))
  return { output, shown }
}

function isSigned(bytes: Uint8Array, signature: Uint8Array): boolean {
  const x = base64urlnopad.encode(base58.decode(owner))
  const key = createPublicKey({ key: { kty: 'OKP', crv: 'Ed25519', x }, format: 'jwk' })
  return verify(null, bytes, key, signature)
}

const compile = (...instructions: Instruction[]) =>
  pipe(
    createTransactionMessage({ version: 0 }),
    message => setTransactionMessageFeePayer(payer.address, message),
    message => setTransactionMessageLifetimeUsingBlockhash(lifetime, message),
    message => appendTransactionMessageInstructions(instructions, message),
    message => new Uint8Array(compileTransaction(message).messageBytes),
  )

async function sign(instructions: Instruction[], signer = signerWith()) {
  reports.length = 0
  const message = compile(...instructions)
  const { output, shown } = await agree(signer.signTransaction(path, message))
  expect(isSigned(message, output)).toBe(true)
  await vi.waitFor(() => expect(reports).toHaveLength(1))
  return { shown: shown.filter(line => line !== 'Open Solana?'), report: reports[0] }
}

test('a payment of coins and one of tokens are shown in words', async () => {
  bench.device.configure({ blindSigning: false })
  const destination = address(friend)
  const coins = getTransferSolInstruction({ source: payer, destination, amount: 1_250_000_000n })
  const { shown } = await sign([coins])
  expect(shown.slice(-4)).toEqual([
    'Sign transaction',
    'transfer',
    'Amount: 1.25 SOL',
    `To: ${friend}`,
  ])

  const findAccount = async (holder: string) =>
    (
      await findAssociatedTokenPda({
        owner: address(holder),
        mint,
        tokenProgram: TOKEN_PROGRAM_ADDRESS,
      })
    )[0]
  const [source, ata] = [await findAccount(owner), await findAccount(friend)]
  const pay = (target: typeof ata) =>
    getTransferCheckedInstruction({
      source,
      mint,
      destination: target,
      authority: payer,
      amount: 2_500_000n,
      decimals: 6,
    })
  const opening = getCreateAssociatedTokenIdempotentInstruction({
    payer,
    ata,
    owner: destination,
    mint,
  })
  const toNewAccount = await sign([opening, pay(ata)])
  expect(toNewAccount.shown).toEqual([
    'Sign transaction',
    `Open a token account: ${ata}`,
    'Send',
    'Amount: 2.5 USDC',
    `To: ${friend}`,
  ])
  const toExisting = await sign([pay(source)])
  expect(toExisting.shown.slice(-2)).toEqual(['Amount: 2.5 USDC', `To: ${owner}`])
  expect(toExisting.report).toMatchObject({ isBlindSign: false, blindSignReason: null })

  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (url: string, request?: RequestInit) =>
    String(url).includes('/owner/') ? new Response('', { status: 404 }) : fetch(url, request),
  )
  const message = base64.encode(compile(pay(source)))
  const unnamed = createSolanaSigner(session).signTransaction(path, message)
  await expect(unnamed).rejects.toMatchObject({ name: 'SolanaTokenOwnerUnknown' })
  vi.unstubAllGlobals()
})

test('an allowance, and a payment in two parts, are shown with the token’s name', async () => {
  bench.device.configure({ blindSigning: false })
  const [delegate, amount] = [address(friend), 2_500_000n]
  const own = { source: address(friend), mint, decimals: 6 }
  const allowance = getApproveCheckedInstruction({ ...own, owner: payer, delegate, amount })
  expect((await sign([allowance])).shown).toEqual([
    'Sign transaction',
    'Approve',
    'Amount: 2.5 USDC',
    `Spender: ${friend}`,
  ])
  const pay = (amount: bigint) =>
    getTransferCheckedInstruction({ ...own, authority: payer, destination: delegate, amount })
  const { shown } = await sign([pay(1_000_000n), pay(500_000n)])
  expect(shown.filter(line => line.startsWith('Amount'))).toEqual([
    'Amount: 1 USDC',
    'Amount: 0.5 USDC',
  ])
})

const pool = 'SPoo1Ku8WFXoNDMHPsrGSTSG1Y47rzgn41SLUNakuHy'
const deposit: Instruction = {
  programAddress: address(pool),
  accounts: [
    { address: address(namedAddress.address), role: AccountRole.WRITABLE },
    ...Array.from({ length: 2 }, () => ({ address: mint, role: AccountRole.READONLY })),
    { address: payer.address, role: AccountRole.WRITABLE_SIGNER },
    ...Array.from({ length: 6 }, () => ({ address: mint, role: AccountRole.READONLY })),
  ],
  // 14, then 1,500,000,000 with the lowest byte first.
  data: Uint8Array.of(14, 0, 0x2f, 0x68, 0x59, 0, 0, 0, 0),
}

test('what a program does is shown in the words of its descriptor', async () => {
  bench.device.configure({ blindSigning: false })
  const { shown, report } = await sign([deposit])
  expect(shown).toEqual([
    'Sign transaction',
    'Stake in a pool',
    'Amount: 1.5 SOL',
    `Pool: ${namedAddress.name} (${namedAddress.address})`,
    `Paid by: ${owner}`,
  ])
  expect(report).toMatchObject({
    isBlindSign: false,
    programIds: [pool],
    targetAddress: pool,
    unrecognizedPrograms: [],
  })
})

test('what the app knows by itself may stand beside what is described', async () => {
  bench.device.configure({ blindSigning: false })
  const coins = getTransferSolInstruction({
    source: payer,
    destination: address(friend),
    amount: 1n,
  })
  const token = getTransferCheckedInstruction({
    source: address(friend),
    mint,
    destination: address(friend),
    authority: payer,
    amount: 2_500_000n,
    decimals: 6,
  })
  const { shown } = await sign([coins, deposit, token])
  expect(shown).toEqual(expect.arrayContaining(['transfer', 'Stake in a pool', 'Amount: 2.5 USDC']))

  const unknown = { ...deposit, programAddress: address(friend) }
  await expect(sign([deposit, unknown])).rejects.toThrow('6808')
})

const table = address('TabLe11111111111111111111111111111111111111')

test('an account from a lookup table is shown by its name once the device knows the entry', async () => {
  bench.device.configure({ blindSigning: false })
  const [first, ...others] = deposit.accounts ?? []
  const looked = { address: first?.address, addressIndex: 7, lookupTableAddress: table }
  const accounts = [{ ...looked, role: AccountRole.WRITABLE }, ...others] as typeof deposit.accounts
  const resolve = ({ path: [, , fact, ...place], params }: ServiceRequest) => {
    if (fact !== 'alt-resolution') return undefined
    expect(place).toEqual([table, 7])
    const { challenge } = params as { challenge: string }
    const info = { table, entry: 7, address: namedAddress.address, challenge }
    const { data, signatures } = signData(encodeRecord(info))
    const signedDescriptor = `${data}1540${signatures.prod}`
    const key = { keyId: 'domain_metadata_key', keyUsage: 'trusted_name' }
    return { signedDescriptor, resolvedAddress: namedAddress.address, ...key }
  }
  const { shown } = await sign([{ ...deposit, accounts }], signerWith(resolve))
  expect(shown).toContain(`Pool: ${namedAddress.name} (${namedAddress.address})`)
})

test('with the user’s consent a service looks at the whole transaction first', async () => {
  bench.device.configure({ blindSigning: false })
  setEnv('TRANSACTION_CHECK_URL', 'http://checks.test')
  const checked: unknown[] = []
  const signer = signerWith(({ url, data }) => {
    if (url !== 'http://checks.test') return undefined
    checked.push(data)
    return { public_key_id: 'any', descriptor: 'c0de' }
  })
  const coins = getTransferSolInstruction({
    source: payer,
    destination: address(friend),
    amount: 1n,
  })
  const first = await sign([coins], signer)
  const second = await sign([coins], signer)
  setEnv('TRANSACTION_CHECK_URL', '')
  expect(first.shown[0]).toBe('Check transactions?')
  expect(second.shown[0]).toBe('Sign transaction')
  const raw = base58.encode(Uint8Array.of(1, ...new Uint8Array(64), ...compile(coins)))
  expect(checked).toEqual(Array(2).fill({ tx: { from: owner, raw }, chain: 'mainnet' }))
})

test('what nobody describes, or nobody signed, is signed blind or not at all', async () => {
  const unknown = { ...deposit, programAddress: address(friend) }
  const changed = { ...deposit, accounts: deposit.accounts?.slice(1) }
  const forge = ({ path: [collection], params }: ServiceRequest) =>
    collection === 'programs' && params?.program_id === pool
      ? askService({
          url: readSigningServicesConfig().cal.url,
          path: ['programs'],
          params,
        }).then(answer => JSON.parse(JSON.stringify(answer).replace('5374616b65', '4561726e21')))
      : undefined
  for (const [instruction, signer, reason] of [
    [unknown, signerWith(), 'UNRECOGNIZED_PROGRAM'],
    [changed, signerWith(), 'STALE_DESCRIPTOR'],
    [deposit, signerWith(forge), 'STALE_DESCRIPTOR'],
  ] as const) {
    bench.device.configure({ blindSigning: false })
    await expect(sign([instruction], signer)).rejects.toThrow('6808')
    bench.device.configure({ blindSigning: true })
    const { shown, report } = await sign([instruction], signer)
    expect(shown[0]).toBe('Blind signing')
    expect(report).toMatchObject({ isBlindSign: true, blindSignReason: reason })
  }
})

test('nobody is led to blind signing because a service is away', async () => {
  bench.device.configure({ blindSigning: false })
  const signer = signerWith(({ path: [collection] }) => {
    if (collection === 'programs') throw new NetworkDown()
  })
  await expect(sign([deposit], signer)).rejects.toThrow('does not answer')
})

test('who wants no descriptors and no reports gets none', async () => {
  bench.device.configure({ blindSigning: true })
  reports.length = 0
  const signer = signerWith(undefined, ['descriptors', 'report'])
  const { shown } = await agree(signer.signTransaction(path, compile(deposit)))
  expect(shown[0]).toBe('Blind signing')
  expect(reports).toEqual([])
})

test('texts are signed in an envelope that names the signer', async () => {
  const text = `Grüße ${'lang '.repeat(80)}`
  const running = signerWith().signMessage(path, new TextEncoder().encode(text))
  const { output, shown } = await agree(running)
  expect(isSigned(output.envelope, output.signature)).toBe(true)
  expect(shown[0]).toBe('Sign message')
  const whole = getOffchainMessageEnvelopeDecoder().decode(base58.decode(output.text))
  expect(whole.signatures).toEqual({ [owner]: output.signature })
})

import { expect, test } from 'vitest'
import type { ClearSignContextType } from './core/clear-sign-context.ts'
import type { ContextInput } from './core/context-input.ts'
import { readSigningServicesConfig, type ServiceRequest } from './core/signing-services.ts'
import { createSolanaContextModule } from './solana.ts'

const signed = (data: string) => ({ data, signatures: { prod: 'ab' } })
const deviceModelId = 'tavro'
const certificate = (keyUsageNumber: number) => ({
  keyUsageNumber,
  payload: Uint8Array.of(0xce, 0x15, 1, 0xab),
})

/** Answers by path; whatever is missing is refused. */
async function load(
  type: ClearSignContextType,
  input: ContextInput,
  answers: Record<string, unknown>,
) {
  const asked: string[] = []
  const known: Record<string, unknown> = {
    certificates: [{ descriptor: signed('ce') }],
    ...answers,
  }
  const ask = async ({ path, params = {} }: ServiceRequest) => {
    const place = [...path, params.program_id ?? params.id ?? params.contract_address]
      .filter(Boolean)
      .join('/')
    asked.push(place)
    if (known[place] === undefined) throw new Error('offline')
    return known[place]
  }
  const module = createSolanaContextModule(readSigningServicesConfig(), ask)
  return { contexts: await module.getContexts({ deviceModelId, ...input }, [type]), asked }
}

const key = { keyId: 'any', keyUsage: 'trusted_name' }

test('each fact about an account stands for itself, in the order of the questions', async () => {
  const entry = (entryIndex: number) => ({ altAddress: 'T', entryIndex, challenge: 'c' })
  const { contexts, asked } = await load(
    'SOLANA_ALT_RESOLUTION',
    { requests: [entry(1), entry(256), entry(2), entry(3)] },
    {
      'v2/solana/alt-resolution/T/1': { signedDescriptor: 'aa', resolvedAddress: 'A', ...key },
      'v2/solana/alt-resolution/T/3': { signedDescriptor: 'no hex', resolvedAddress: null, ...key },
    },
  )
  const source = '[ContextModule] HttpAltResolutionDataSource:'
  expect(contexts).toMatchObject([
    {
      payload: { descriptor: Uint8Array.of(0xaa), resolvedAddress: 'A' },
      certificate: certificate(4),
    },
    { error: { message: expect.stringMatching(/invalid entryIndex \(got 256\)/) } },
    { error: { message: `${source} Failed to fetch ALT resolution: offline` } },
    {
      error: {
        message: `${source} invalid hex in signedDescriptor for (T, 3): no hexadecimal text`,
      },
    },
  ])
  expect(asked.filter(place => place === 'certificates')).toHaveLength(1)
  const noChallenge = { requests: [{ ...entry(1), challenge: '' }] }
  expect(await load('SOLANA_ALT_RESOLUTION', noChallenge, {})).toEqual({ contexts: [], asked: [] })
})

test('the device learns a name and the token of an account', async () => {
  const names = await load(
    'SOLANA_TRUSTED_NAME',
    { requests: [{ address: 'A', challenge: 'c', types: ['eoa'], sources: ['sns'] }] },
    { 'v2/names/solana/mainnet/reverse/A': { signedDescriptor: signed('aa'), ...key } },
  )
  expect(names.contexts).toMatchObject([{ payload: Uint8Array.of(0xaa, 0x15, 1, 0xab) }])
  const states = await load(
    'SOLANA_TOKEN_ACCOUNT_STATE',
    { requests: [{ tokenAccount: 'A', challenge: 'c' }] },
    { 'v2/solana/token-account-state/A': { signedDescriptor: 'aa', mint: 'M', ...key } },
  )
  expect(states.contexts).toMatchObject([
    { payload: { descriptor: Uint8Array.of(0xaa), mint: 'M' } },
  ])
})

test('whom a token account belongs to is asked for the one that exists, if there is one', async () => {
  const createATA = { address: 'W', mintAddress: 'M' }
  const owner = { tokenAccount: 'A', owner: 'W', contract: 'M', signedDescriptor: 'aa' }
  const answers = { 'v2/solana/owner/A': owner, 'v2/solana/computed-token-account/W/M': owner }
  const type = 'SOLANA_BASIC_TRUSTED_NAME'
  const both = await load(type, { tokenAddress: 'A', createATA, challenge: 'c' }, answers)
  expect(both.asked).toEqual(['certificates', 'v2/solana/owner/A'])
  expect(both.contexts).toMatchObject([{ payload: Uint8Array.of(0xaa) }])
  const future = await load(type, { createATA, challenge: 'c' }, answers)
  expect(future.asked).toContain('v2/solana/computed-token-account/W/M')
  const without = await load(type, { tokenAddress: 'A', challenge: 'c' }, { certificates: [] })
  expect(without.asked).toEqual(['certificates'])
  const text = '[ContextModule] OwnerInfoContextLoader: trustedNamePKICertificate is missing'
  expect(without.contexts).toMatchObject([{ error: { message: text } }])
})

test('tokens are found by their address, and swaps by their template', async () => {
  const token = [{ id: 'usdc', descriptor: signed('aa') }]
  const { contexts, asked } = await load(
    'SOLANA_TOKEN',
    { mintAddress: 'M' },
    { 'tokens/M': token, 'tokens/usdc': token },
  )
  expect(asked).toEqual(['tokens/M', 'certificates', 'tokens/usdc'])
  expect(contexts).toMatchObject([
    {
      payload: { solanaTokenDescriptor: { data: 'aa', signature: 'ab' } },
      certificate: certificate(8),
    },
  ])
  const unknown = await load('SOLANA_TOKEN_INFO', { mints: ['M', 'M'] }, { 'tokens/M': [] })
  const text = '[ContextModule] HttpTokenInfoDataSource: no token info for mint M'
  expect(unknown.contexts).toMatchObject([{ error: { message: text } }])
  const part = (data: string) => ({
    program_id: 'P',
    discriminator_hex: '0a',
    descriptor: { descriptorType: 'swap', descriptorVersion: 'v1', ...signed(data) },
  })
  const template = {
    instructions: [
      { program_id: 'P', discriminator_hex: '0a', amount: { capped_bps: 5 } },
      { program_id: 'P', amount: {} },
      { program_id: 'Q' },
    ],
    descriptors: [part('aa'), { ...part('bb'), has_basis_point: true }],
  }
  const swap = await load('SOLANA_LIFI', { templateId: 'T' }, { swap_templates: [template] })
  const signedText = { descriptorType: 'swap', descriptorVersion: 'v1', signature: 'ab' }
  expect(swap.contexts).toMatchObject([
    {
      payload: {
        descriptors: {
          'P:0a': [
            { data: 'aa', ...signedText },
            { data: 'bb', ...signedText, has_basis_point: true },
          ],
        },
        instructions: [{ has_basis_point: true }, { has_basis_point: false }, { program_id: 'Q' }],
      },
    },
  ])
})

const instruction = { descriptor: signed('aa'), idl_descriptor: { type_pool: '01', root_type: 0 } }
const program = {
  instructions: { '0a': instruction, '0b': { descriptor: 'broken' }, '0c': instruction },
  enum_variants: [{ enum_id: 'Side', variant_index: 1, descriptor: signed('cc') }],
  basic_flow_tags: [
    { discriminator: '0a', rule: 'swap', role: 'required' },
    { discriminator: '', rule: 'swap', role: 'allowed' },
  ],
}

test('a program’s instructions are described as far as they can be read', async () => {
  const ask = (...discriminators: (string | undefined)[]) =>
    load(
      'SOLANA_INSTRUCTION_INFO',
      {
        instructions: [
          ...discriminators.map(discriminator => ({ programId: 'P', discriminator })),
          { programId: 'Q' },
        ],
      },
      { 'programs/P': [program], 'programs/Q': [] },
    )
  const { contexts, asked } = await ask('0a', undefined)
  expect(contexts).toMatchObject([
    { payload: { discriminator: '0a', instructionInfo: { data: 'aa', signature: 'ab' } } },
    { type: 'ERROR' },
    { payload: { discriminator: '0c' }, certificate: certificate(11) },
    { error: { name: 'InstructionInfoNotFoundError' } },
  ])
  expect(asked.filter(place => place === 'programs/P')).toHaveLength(1)
  expect((await ask('0a', '0C')).contexts).toHaveLength(2)

  const select = (variantIndex: number) => ({ programId: 'P', enumId: 'Side', variantIndex })
  const selections = [select(1), select(2)]
  const variants = await load('SOLANA_ENUM_VARIANT', { selections }, { 'programs/P': [program] })
  const text = 'EnumVariantContextLoader: CAL has no enum variant for (P, Side, 2)'
  expect(variants.contexts).toMatchObject([
    { payload: { ...select(1), descriptor: { data: 'cc', signature: 'ab' } } },
    { error: { message: `[ContextModule] ${text}` } },
  ])
})

test('programs share rules, and one that fails costs them all', async () => {
  const other = {
    instructions: {},
    basic_flow_tags: [{ discriminator: '0d', rule: 'swap', role: 'allowed' }],
  }
  const answers = { 'programs/P': [program], 'programs/Q': [other], 'programs/unknown': [] }
  const type = 'SOLANA_BASIC_FLOW_RULE'
  const { contexts } = await load(type, { programIds: ['P', 'unknown', 'Q'] }, answers)
  expect(contexts).toEqual([
    {
      type,
      payload: {
        id: 'swap',
        required: [{ programId: 'P', discriminators: [Uint8Array.of(10)] }],
        allowed: [{ programId: 'Q', discriminators: [Uint8Array.of(13)] }],
      },
    },
  ])
  const failed = await load(type, { programIds: ['P', 'offline'] }, answers)
  expect(failed.contexts).toMatchObject([{ type: 'ERROR' }])
})

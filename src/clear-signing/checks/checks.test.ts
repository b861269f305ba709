import { base58 } from '@scure/base'
import { afterEach, expect, test, vi } from 'vitest'
import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'
import { readSigningServicesConfig, type ServiceRequest } from '../core/signing-services.ts'
import { createEthereumContextModule } from '../ethereum.ts'
import { createSolanaContextModule } from '../solana.ts'
import { sendSigningReport } from './signing-reports.ts'

afterEach(() => ConsentGatedReporter.setTarget(undefined))

const config = {
  ...readSigningServicesConfig(),
  web3checks: { url: 'checks' },
  reporter: { url: 'reports' },
}
const verdict = { public_key_id: 'any', descriptor: 'c0de' }

/** The contexts, and what the service was sent. */
async function check(
  create: typeof createEthereumContextModule,
  input: Parameters<ReturnType<typeof create>['getContexts']>[0],
  answer: unknown = verdict,
) {
  const sent: unknown[] = []
  const ask = async ({ url, data }: ServiceRequest) => {
    if (url !== 'checks') return [{ descriptor: { data: 'ce', signatures: { prod: 'ab' } } }]
    sent.push(data)
    return answer
  }
  const type =
    'transactionCheck' in input ? 'SOLANA_TRANSACTION_CHECK' : 'ETHEREUM_TRANSACTION_CHECK'
  return { contexts: await create(config, ask).getContexts(input, [type]), sent }
}

const certificate = { keyUsageNumber: 10, payload: Uint8Array.of(0xce, 0x15, 1, 0xab) }
const from = '0xab'
const transaction = Uint8Array.of(2, 255)
const transactionCheck = { from: 'me', transactionBytes: transaction, chain: 'main' }
const message = { types: {}, primaryType: 'A', domain: {}, message: { a: 1 } }

test('what is about to be signed is checked for threats', async () => {
  const payload = 'c0de'
  const ofEthereum = [{ type: 'ETHEREUM_TRANSACTION_CHECK', payload, certificate }]
  const deviceModelId = 'tavro'
  expect(
    await check(createEthereumContextModule, { from, chainId: 1, transaction, deviceModelId }),
  ).toEqual({ contexts: ofEthereum, sent: [{ tx: { from, raw: '0x02ff' }, chain: 1 }] })
  expect(await check(createEthereumContextModule, { from, data: message, deviceModelId })).toEqual({
    contexts: ofEthereum,
    sent: [{ msg: { from, data: message } }],
  })
  expect(await check(createSolanaContextModule, { transactionCheck, deviceModelId })).toEqual({
    contexts: [{ type: 'SOLANA_TRANSACTION_CHECK', payload: { descriptor: payload }, certificate }],
    sent: [{ tx: { from: 'me', raw: base58.encode(transaction) }, chain: 'main' }],
  })
})

test.each([
  [{ from, chainId: 1, transaction, deviceModelId: 'pelloA' }],
  [{ from: '0x', chainId: 1, transaction, deviceModelId: 'tavro' }],
  [{ from: 'me', chainId: 1, transaction, deviceModelId: 'tavro' }],
  [{ transactionCheck: { ...transactionCheck, from: '' }, deviceModelId: 'tavro' }],
] as const)('nothing is asked about %j', async input => {
  const create = 'from' in input ? createEthereumContextModule : createSolanaContextModule
  expect(await check(create, input)).toEqual({ contexts: [], sent: [] })
})

test('a verdict that nobody signed is none', async () => {
  const input = { transactionCheck, deviceModelId: 'tavro' } as const
  const { contexts } = await check(createSolanaContextModule, input, {
    ...verdict,
    descriptor: null,
  })
  const text = '[ContextModule] HttpTransactionCheckDataSource: Invalid web3 check response'
  expect(contexts).toMatchObject([{ type: 'ERROR', error: { message: text } }])
})

test('how people sign is told with their consent, and only what the report is for', async () => {
  const sent = vi.fn().mockResolvedValue('')
  ConsentGatedReporter.setContext({ platform: 'desktop', kovaAppContext: null })
  const shared = {
    signatureId: 'id',
    isBlindSign: true,
    targetAddress: null,
    blindSignReason: 'UNRECOGNIZED_PROGRAM',
    modelId: 'tavro',
    signerAppVersion: '1.0.0',
    deviceVersion: null,
  } as const
  const { signReport, report } = createSolanaContextModule(config, sent)
  const sign = () =>
    signReport({
      ...shared,
      chain: 'SOL',
      signingMethod: 'SOL_SIGN_TRANSACTION',
      programIds: ['a'],
      unrecognizedPrograms: ['a'],
    })
  await sign()
  const hasConsent = () => true
  const send = (event: Record<string, unknown>) => sendSigningReport(event, config, sent)
  ConsentGatedReporter.setTarget({ hasConsent, send })
  await sign()
  await report({ ...shared, signingMethod: 'ETH_SIGN_TRANSACTION', chainId: 1, ethContext: null })

  const [newer, older, ...others] = sent.mock.calls.map(([request]) => request)
  expect(others).toEqual([])
  expect(newer).toEqual({
    url: 'reports',
    path: ['v2', 'blind-signing-events'],
    data: {
      isBlindSign: true,
      sessionId: null,
      envData: expect.objectContaining({
        modelId: 'tavro',
        signerAppVersion: '1.0.0',
        deviceVersion: null,
        source: 'desktop',
        platform: 'desktop',
        kovaAppContext: null,
      }),
      chain: 'SOL',
      chainData: {
        signatureId: 'id',
        signingMethod: 'SOL_SIGN_TRANSACTION',
        targetAddress: null,
        blindSignReason: 'UNRECOGNIZED_PROGRAM',
        programIds: ['a'],
        unrecognizedPrograms: ['a'],
      },
    },
  })
  expect(older).toMatchObject({
    path: ['v1', 'blind-signing-events'],
    data: { ...shared, chainId: 1, source: 'desktop' },
  })
})

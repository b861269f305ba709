import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { jsonService } from '../service.ts'
import { aleoApp } from './aleo/aleo-app.ts'
import { type AleoChain, createAleoChain } from './aleo/chain.ts'
import { authorize, CREDITS, loadLibrary, signMessage } from './aleo/library.ts'
import { type AleoValidator, createNodeRoutes } from './aleo/node-service.ts'
import { createProverRoutes } from './aleo/prover.ts'
import { createScanner } from './aleo/scanner.ts'
import { createSdkService } from './aleo/sdk-service.ts'
import { TOKEN } from './aleo/token-program.ts'

const CREDIT = 1_000_000n

/** Somebody whose key nobody has used so far. */
export const friend = 'aleo1d4q7xzupyx6v6dmegs3jj4prchlj750hv3mk5zfg8rhs5hx2g5ysthz250'

export const validators: AleoValidator[] = [
  {
    address: 'aleo1q3vx8pet0h7739hx5xlekfxh9kus6qdlxhx9qdkxhh9rnva8q5gsskve3t',
    stake: 190_000_000n * CREDIT,
    isOpen: true,
    commission: 5,
  },
  {
    address: 'aleo1l7avejc23yv6e8nx4udjwz89dw6mg95dzsp936hf77yuhnjywv9syl0ywc',
    stake: 220_000_000n * CREDIT,
    isOpen: false,
    commission: 10,
  },
  {
    address: 'aleo1t04u0gyf3zzakyrg8tz24m0eyfj2eyakg3cxvypdzkdzkcy0tsqq0eg4lv',
    stake: 230_000_000n * CREDIT,
    isOpen: true,
    commission: 3,
  },
  {
    address: 'aleo19cne5jyktd2hnzmjfe06ls89x7ypqjpkkh2nnvr2s6jyxv6y0yqsef5736',
    stake: 210_000_000n * CREDIT,
    isOpen: true,
    commission: 0,
  },
  {
    address: 'aleo15hy0qxd3lvulk7shnjc6dja9p7ps8aau933euulj9vunynukqvgq7lx978',
    stake: 150_000_000n * CREDIT,
    isOpen: true,
    commission: 8,
  },
]

export const chain = createAleoChain(validators)

let opening: Promise<AleoChain> | undefined

/** The first payments need keys, and so the library. */
export function openChain(): Promise<AleoChain> {
  opening ??= payOwner()
  return opening
}

async function payOwner(): Promise<AleoChain> {
  const { PrivateKey } = await loadLibrary()
  const bank = () => PrivateKey.from_seed_unchecked(new Uint8Array(32).fill(1))
  const signer = bank().to_address().to_string()
  chain.mint(signer, 1_000_000n * CREDIT)
  chain.mint(signer, 10_000_000_000n, TOKEN)
  const owner = (await aleoApp.addressAt?.(splitDerivationPath("44'/683'/0'/0'"))) ?? ''
  for (const credits of [42_000n, 1500n, 75n]) {
    await pay(CREDITS, `${credits * CREDIT}u64`)
  }
  await pay(TOKEN, '640000000u128')
  return chain

  async function pay(program: string, amount: string): Promise<void> {
    const message = { signer, program, function: 'transfer_public', inputs: [owner, amount] }
    const { authorization } = await authorize(message, await signMessage(bank(), message))
    chain.submit(authorization)
    chain.close()
  }
}

export const apps = [aleoApp]

export const dollar = makeToken('aleo/arc20/veil_dollar', ['Veil Dollar', 'VUSD', 6], TOKEN)
export const tokens = [dollar]

export const scanner = createScanner(openChain)

const node = jsonService('aleo', {
  ...createNodeRoutes(openChain, validators),
  ...createProverRoutes(openChain),
  ...scanner.routes,
})
export const { service: sdk, lie } = createSdkService()
export const services = [node, sdk]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: { config_currency_aleo: { enableStaking: true, enableTokens: true } },
  env: {
    ALEO_NODE_ENDPOINT: addressOf(node.name),
    ALEO_MAINNET_SDK_ENDPOINT: addressOf(sdk.name),
  },
})

export const road: SandboxRoad = { currencyId: 'aleo', recipient: friend, amount: '12.5' }

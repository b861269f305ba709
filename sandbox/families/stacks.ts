import {
  Cl,
  getAddressFromPrivateKey,
  makeContractCall,
  makeSTXTokenTransfer,
} from '@stacks/transactions'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { createStacksChain } from './stacks/chain.ts'
import { createStacksService } from './stacks/indexer-service.ts'
import { BATCH } from './stacks/run.ts'
import { addressAt, privateKeyAt, stacksApp } from './stacks/stacks-app.ts'

const bankKey = `${'42'.repeat(32)}01`
export const bank = getAddressFromPrivateKey(bankKey, 'mainnet')

export const chain = createStacksChain()
export const apps = [stacksApp]

const contract = `${bank}.harbour-dollar`
export const dollar = makeToken(
  `stacks/sip010/${contract}`.toLowerCase(),
  ['Harbour Dollar', 'HUSD', 6],
  `${contract}::harbour-usd`,
)
export const tokens = [dollar]

/** A pool that takes stakes. */
export const pool = `${bank}.harbour-pool`
export const friend = addressAt(9)

const terms = () => ({
  senderKey: bankKey,
  fee: 1000,
  nonce: chain.getNextNonce(bank),
  network: 'mainnet' as const,
})

async function pay(recipient: string, amount: number): Promise<void> {
  const payment = await makeSTXTokenTransfer({ ...terms(), recipient, amount: amount * 1e6 })
  chain.submit(payment.serializeBytes())
}

const owner = addressAt(0)
chain.open(bank, 10n ** 15n)
chain.give(bank, dollar.contractAddress, 10n ** 12n)
await pay(owner, 1500)
chain.close()
await pay(owner, 240.5)
await pay(addressAt(1), 75)
const amount = 320e6
const gift = await makeContractCall({
  ...terms(),
  contractAddress: bank,
  contractName: 'harbour-dollar',
  functionName: 'transfer',
  functionArgs: [
    Cl.uint(amount),
    Cl.principal(bank),
    Cl.principal(owner),
    Cl.some(Cl.bufferFromUtf8('Welcome')),
  ],
  postConditions: [
    {
      type: 'ft-postcondition',
      address: bank,
      condition: 'eq',
      asset: `${bank}.harbour-dollar::harbour-usd`,
      amount,
    },
  ],
})
chain.submit(gift.serializeBytes())
chain.close()

// The owner has paid two people at once, and itself.
const [batchAddress = '', batchName = ''] = BATCH.split('.')
const batch = await makeContractCall({
  ...{ ...terms(), senderKey: privateKeyAt(splitDerivationPath("44'/5757'/0'/0/0")), nonce: 0 },
  contractAddress: batchAddress,
  contractName: batchName,
  functionName: 'send-many',
  functionArgs: [
    Cl.list(
      [bank, addressAt(1), owner].map(to =>
        Cl.tuple({ to: Cl.principal(to), ustx: Cl.uint(5e6), memo: Cl.bufferFromUtf8('Dinner') }),
      ),
    ),
  ],
  postConditionMode: 'allow',
})
chain.submit(batch.serializeBytes())
chain.close()

const indexer = createStacksService(chain, tokens)
export const services = [indexer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  env: { API_STACKS_ENDPOINT: addressOf(indexer.name) },
})

export const road: SandboxRoad = {
  currencyId: 'stacks',
  recipient: friend,
  amount: '12.5',
  memo: 'Customer 4711',
}

import { secp256k1 } from '@noble/curves/secp256k1.js'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { createFilecoinChain } from './filecoin/chain.ts'
import { createFilecoinService } from './filecoin/explorer-service.ts'
import { addressAt, filecoinApp } from './filecoin/filecoin-app.ts'
import { toText } from './filecoin/forms.ts'
import { addressOf, signPosted, writeTokenCall } from './filecoin/read-message.ts'

export const apps = [filecoinApp]
export const chain = createFilecoinChain()

export const dollar = makeToken(
  'filecoin/erc20/harbour_dollar',
  ['Harbour Dollar', 'HUSD', 18],
  `0x${'d0'.repeat(20)}`,
)
export const tokens = [dollar]
const contract = toText(dollar.contractAddress)

const bankKey = new Uint8Array(32).fill(7)
const bank = addressOf(secp256k1.getPublicKey(bankKey))
/** An account that an Ethereum wallet has made. */
export const friend = `0x${'5f'.repeat(20)}`

/** The bank pays coins, or calls the token's contract. */
function send(to: string, value: bigint, params = '', gaslimit = 30_000_000): void {
  const message = {
    version: 0,
    to,
    from: bank,
    nonce: chain.getNextNonce(bank),
    value: String(value),
    gaslimit,
    gasfeecap: '100000',
    gaspremium: '1500',
    method: params ? 3844450837 : 0,
    params,
  }
  const answer = chain.submit(signPosted(message, bankKey))
  if ('refusal' in answer) throw new Error(`The bank cannot pay: ${answer.refusal}`)
}

const FIL = 10n ** 18n
const owner = addressAt(0)
/** Contracts know the account by its number on the chain. */
const ownerNumber = 'f01729'
export const ownerForContracts = `0xff${(1729).toString(16).padStart(38, '0')}`
chain.name(ownerNumber, owner)
chain.give(bank, 10n ** 9n * FIL)
chain.give(bank, 10n ** 9n * FIL, contract)
send(owner, 320n * FIL)
chain.close()
send(owner, (415n * FIL) / 10n)
send(addressAt(1), 12n * FIL)
send(contract, 0n, writeTokenCall(ownerForContracts, 250n * FIL))
// Both fail, and the explorer lists them like all others.
send(owner, 5n * FIL, '', 1000)
send(owner, 5n * FIL, writeTokenCall(friend, FIL))
chain.close()

const explorer = createFilecoinService(chain)
export const services = [explorer]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  env: { API_FILECOIN_ENDPOINT: addressOf(explorer.name) },
})

export const road: SandboxRoad = {
  currencyId: 'filecoin',
  recipient: addressAt(9),
  amount: '12.5',
}

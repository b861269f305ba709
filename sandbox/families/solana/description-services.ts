import { address } from '@solana/kit'
import { findAssociatedTokenPda, TOKEN_PROGRAM_ADDRESS } from '@solana-program/token'
import type { DescribeAssets } from '../../family.ts'
import { failure, type JsonRoutes, type Query } from '../../service.ts'
import { signData } from '../../services/signed-data.ts'
import { describedPrograms, toListFields } from './described-programs.ts'
import {
  encodeRecord,
  type NameInfo,
  type OwnerInfo,
  signInDer,
  type TokenInfo,
} from './descriptors.ts'
import type { SolanaMachine } from './machine.ts'
import { readToken } from './read-account.ts'
import { bonk, toll, usdc } from './tokens.ts'

const tokens = [usdc, bonk, toll]

/** Which fields somebody asks for who wants to show a token on the device. */
const forDevice = /^(id,name,network,network_family|contract_address,network,descriptor)/

export const describe: DescribeAssets = (collection, query) => {
  if (collection === 'tokens' && forDevice.test(query.output ?? '')) return describeTokens(query)
  if (collection === 'programs') return describeProgram(query.program_id ?? '')
  return []
}

function describeTokens({ id, contract_address: mint }: Query): object[] {
  const asked = tokens.filter(token => token.id === id || token.contractAddress === mint)
  return asked.map(token => {
    const decimals = token.units[0]?.magnitude ?? 0
    const info: TokenInfo = { mint: token.contractAddress, ticker: token.ticker, decimals }
    return { id: token.id, descriptor: signInDer(info) }
  })
}

/** The app shows payments of tokens by itself, also when they open the account that gets them. */
const payment = { rule: 'token-payment', role: 'required', discriminator: '0c' }

function describeProgram(programId: string): object[] {
  if (programId === TOKEN_PROGRAM_ADDRESS) return [{ instructions: {}, basic_flow_tags: [payment] }]
  const program = describedPrograms[programId]
  if (!program) return []
  const instructions = Object.entries(program).map(([discriminator, instruction]) => {
    const { title, fields } = instruction
    const descriptor = signData(encodeRecord({ programId, discriminator, title, fields }))
    return [discriminator, { name: title, descriptor, ...toListFields(instruction) }]
  })
  return [{ instructions: Object.fromEntries(instructions) }]
}

const nameKey = { keyId: 'domain_metadata_key', keyUsage: 'trusted_name' }

/** Who has a name. */
export const namedAddress = {
  name: 'friend.sol',
  address: 'Friend11111111111111111111111111111111111111',
}

/** Signed facts about the accounts of the chain. */
export function createMetadata(openMachine: () => Promise<SolanaMachine>): JsonRoutes {
  const findOwner = async ({ account = '', challenge = '' }: Query): Promise<OwnerInfo> => {
    const { svm } = await openMachine()
    const found = svm.getAccount(address(account))
    const token = found.exists ? readToken(found) : undefined
    if (!token) throw failure(404, 'no token account')
    return { tokenAccount: account, mint: token.mint, owner: token.owner, challenge }
  }
  return {
    '/v2/solana/owner/:account': async query => answerOwner(await findOwner(query)),
    async '/v2/solana/computed-token-account/:owner/:mint'({ owner = '', mint = '', ...query }) {
      const token = (await openMachine()).svm.getAccount(address(mint))
      if (!token.exists) throw failure(404, 'no token')
      const [tokenAccount] = await findAssociatedTokenPda({
        owner: address(owner),
        mint: address(mint),
        tokenProgram: token.programAddress,
      })
      return answerOwner({ tokenAccount, mint, owner, challenge: query.challenge ?? '' })
    },
    '/v2/solana/token-account-state/:account': async query => {
      const info = await findOwner(query)
      return { signedDescriptor: sign(info), mint: info.mint, owner: info.owner, ...nameKey }
    },
    '/v2/names/solana/mainnet/reverse/:address': ({ address: asked, challenge = '' }) => {
      if (asked !== namedAddress.address) throw failure(404, 'nobody of that name')
      const info: NameInfo = { ...namedAddress, challenge }
      return { signedDescriptor: signData(encodeRecord(info)), ...nameKey }
    },
  }
}

const answerOwner = (info: OwnerInfo) => ({
  tokenAccount: info.tokenAccount,
  owner: info.owner,
  contract: info.mint,
  signedDescriptor: sign(info),
})

/** With its signature behind it, as the device takes it. */
function sign(record: object): string {
  const { data, signatures } = signData(encodeRecord(record))
  return `${data}1540${signatures.prod}`
}

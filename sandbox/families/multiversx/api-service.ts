import { failure, jsonService, type SandboxService } from '../../service.ts'
import { type Entry, type MultiversxChain, Refused } from './chain.ts'
import { gasRules } from './gas.ts'
import { readCall, type SentTransaction } from './read-transaction.ts'

const stakingCalls = ['delegate', 'unDelegate', 'claimRewards', 'reDelegateRewards', 'withdraw']

type Options = {
  providers: string[]
  decimals: Map<string, number>
  /** Accounts that need a second signature. */
  guarded: Set<string>
}

/** The part of the chain's public gateway that the wallet uses. */
export function createApiService(
  chain: MultiversxChain,
  { providers, decimals, guarded }: Options,
): SandboxService {
  const describe = (hash: string, entry: Entry, height: number, time: Date) => {
    const [name] = readCall(entry.data)
    const isStake = providers.includes(entry.receiver) && stakingCalls.includes(name)
    const topic = toTopic(entry.staked ?? 0n)
    return {
      txHash: hash,
      nonce: entry.nonce,
      round: height,
      timestamp: Math.floor(time.getTime() / 1000),
      sender: entry.sender,
      receiver: entry.receiver,
      value: entry.value,
      fee: String(entry.fee),
      status: entry.isFailed ? 'fail' : 'success',
      ...(entry.data && { data: entry.data }),
      ...(isStake && { action: { category: 'stake', name } }),
      operations: entry.operations.map(one => ({
        action: 'transfer',
        ...one,
        value: String(one.value),
      })),
      ...(entry.staked && { logs: { events: [{ identifier: 'delegate', topics: [topic] }] } }),
    }
  }

  return jsonService('multiversx-api', {
    '/accounts/:address': ({ address = '', withGuardianInfo }) => {
      chain.keepTime()
      return {
        address,
        balance: String(chain.getAccount(address)?.balance ?? 0n),
        nonce: chain.getNonce(address),
        ...(withGuardianInfo && guarded.has(address) && { isGuarded: true }),
      }
    },

    '/accounts/:address/delegation': ({ address = '' }) => {
      chain.keepTime()
      return providers.flatMap(contract => {
        const { active, rewards, leaving } = chain.getStake(address, contract)
        if (active + rewards === 0n && leaving.length === 0) return []
        const now = Date.now()
        const ready = leaving.filter(({ freeAt }) => freeAt <= now)
        return [
          {
            address,
            contract,
            userActiveStake: String(active),
            claimableRewards: String(rewards),
            userUnBondable: String(ready.reduce((sum, { amount }) => sum + amount, 0n)),
            userUndelegatedList: leaving.map(({ amount, freeAt }) => ({
              amount: String(amount),
              seconds: Math.max(0, Math.ceil((freeAt - now) / 1000)),
            })),
          },
        ]
      })
    },

    '/accounts/:address/tokens': ({ address = '', from = '0', size = '25' }) =>
      [...chain.readTokens(address)]
        .filter(([, balance]) => balance > 0n)
        .map(([identifier, balance]) => ({
          identifier,
          balance: String(balance),
          decimals: decimals.get(identifier),
        }))
        .slice(Number(from), Number(from) + Number(size)),

    '/accounts/:address/transactions': ({ address = '', from = '0', size = '25', before }) => {
      chain.keepTime()
      return chain
        .listAll()
        .filter(({ transaction: { sender, receiver } }) => [sender, receiver].includes(address))
        .map(({ hash, transaction, block }) =>
          describe(hash, transaction, block.height, block.time),
        )
        .filter(({ timestamp }) => !before || timestamp <= Number(before))
        .slice(Number(from), Number(from) + Number(size))
    },

    '/tokens/:identifier': ({ identifier = '' }) =>
      decimals.has(identifier)
        ? { identifier, decimals: decimals.get(identifier) }
        : failure(404, 'Token not found'),

    '/transactions/:hash': ({ hash = '' }) =>
      chain.hasTransaction(hash) ? { txHash: hash } : failure(404, 'Transaction not found'),

    '/network/config': () => ({ data: { config: gasRules }, error: '', code: 'successful' }),

    '/blocks': () => {
      chain.keepTime()
      const block = chain.getBlock()
      const timestamp = Math.floor(Number(block?.time) / 1000)
      return [{ round: block?.height, hash: block?.hash, timestamp }]
    },

    'POST /transaction/send': (_query, body) => {
      try {
        const txHash = chain.submit(body as SentTransaction)
        return { data: { txHash }, error: '', code: 'successful' }
      } catch (error) {
        if (!(error instanceof Refused)) throw error
        return failure(400, `transaction generation failed: ${error.message}`)
      }
    },
  })
}

/** Of a contract's event: the bytes of a number, in base64. */
function toTopic(value: bigint): string {
  const digits = value.toString(16)
  return Buffer.from(digits.padStart(digits.length + (digits.length % 2), '0'), 'hex').toString(
    'base64',
  )
}

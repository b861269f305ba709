import { encode } from 'cborg'
import { failure, jsonService, type SandboxService } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import { type ConcordiumChain, ENERGY_PRICE } from './chain.ts'
import { type CredentialRequest, openAccount } from './credentials.ts'

/** The chain as wallets see it. Amounts are texts. */
export function createProxyService(chain: ConcordiumChain): SandboxService {
  const submitted = new Set<string>()

  const describeTokens = (address: string) =>
    Object.entries(chain.tokens)
      .map(([tokenId, { allowed, decimals }]) => ({
        token: {
          tokenId,
          tokenState: { decimals, moduleState: { allowList: true, paused: false } },
        },
        tokenAccountState: {
          balance: { value: String(chain.getTokenBalance(address, tokenId)), decimals },
          state: { allowList: allowed.has(address) },
        },
      }))
      .filter(({ tokenAccountState }) => tokenAccountState.state.allowList)

  const json = jsonService('concordium-proxy', {
    'GET /v0/keyAccounts/:key': ({ key = '', onlySimple }) =>
      chain
        .listOwned(key)
        .filter(({ isSimple }) => isSimple || onlySimple !== 'y')
        .map(({ address, isSimple }) => ({ address, is_simple_account: isSimple })),
    'GET /v0/consensusInfo': () => {
      const block = chain.getBlock()
      return {
        genesisBlock: '9dd9ca4d19e9393877d2c44b70f89acbfc0883c2243e5eeaecc0d1cd0503f478',
        lastFinalizedBlock: block?.hash,
        lastFinalizedBlockHeight: block?.height,
        lastFinalizedTime: block?.time.toISOString(),
      }
    },
    'GET /v2/accBalance/:address': ({ address = '' }) => {
      const own = chain.find(address)
      if (!own) return {}
      const accountAmount = String(chain.getAccount(own)?.balance ?? 0n)
      const accountTokens = describeTokens(own)
      return {
        finalizedBalance: { accountAmount, accountAtDisposal: accountAmount, accountTokens },
      }
    },
    'GET /v0/accNonce/:address': ({ address = '' }) => {
      const { sequence = 1 } = chain.getCurrentAccount(chain.find(address) ?? '') ?? {}
      return { nonce: sequence, allFinal: chain.listWaiting().length === 0 }
    },
    'GET /v3/accTransactions/:address': ({ address = '', limit, from, blockHeightFrom }) => {
      const own = chain.find(address)
      if (!own) return { transactions: [], count: 0, limit, order: 'd' }
      const transactions = listTransactions(chain, own, Number(blockHeightFrom ?? 0))
        .filter(({ id }) => !from || id < Number(from))
        .slice(0, Number(limit))
      return { transactions, count: transactions.length, limit, order: 'd' }
    },
    'GET /v0/transactionCost': query => {
      const energy = computeEnergy(query)
      return { cost: String(energy * ENERGY_PRICE), energy }
    },
    'GET /v0/plt/tokenInfo/:id': ({ id = '' }) => {
      const token = chain.tokens[id]
      if (!token) return failure(404, 'no such token')
      const { decimals } = token
      return { tokenId: id, tokenState: { decimals, moduleState: { allowList: true } } }
    },
    'GET /v0/submissionStatus/:hash': ({ hash = '' }) => {
      const isWaiting = chain.listWaiting().some(entry => entry.hash === hash)
      if (isWaiting) return { status: 'received' }
      const isKnown = submitted.has(hash) || chain.hasTransaction(hash)
      return isKnown ? { status: 'finalized', outcome: 'success' } : { status: 'absent' }
    },
    'PUT /v0/submitCredential': (_query, body) => {
      const submissionId = openAccount(chain, body as CredentialRequest)
      if (submitted.has(submissionId)) return failure(400, 'Duplicate credential')
      submitted.add(submissionId)
      return { submissionId }
    },
  })

  return {
    ...json,
    async answer(request) {
      chain.keepTime()
      if (!request.url.endsWith('/v0/submitRawTransaction')) return json.answer(request)
      try {
        return Response.json({ submissionId: chain.submit(await request.bytes()) })
      } catch (thrown) {
        if (thrown instanceof Response) return thrown
        return failure(400, String(thrown))
      }
    },
  }
}

type Cost = Record<string, string | undefined>

function computeEnergy({ type, memoSize, tokenId = '', listOperationsSize }: Cost): number {
  if (type === 'simpleTransfer') return 501 + (memoSize ? Number(memoSize) + 2 : 0)
  return 100 + 60 + 6 + tokenId.length + Number(listOperationsSize) + 400
}

/** Newest first. A token's movement stands with both sides, the fee only with who has sent it. */
function listTransactions(chain: ConcordiumChain, own: string, firstHeight: number) {
  const heights = Array.from({ length: chain.openHeight() - 1 }, (_, index) => index + 1)
  return heights
    .filter(height => height >= firstHeight)
    .flatMap(height => {
      const block = chain.getBlock(height)
      return (block?.entries ?? []).map((entry, index) => ({ ...entry, height, index, block }))
    })
    .filter(({ changes, transaction }) => {
      const isPaid = transaction?.tokenId && chain.find(transaction.recipient) === own
      return isPaid || changes.some(({ address }) => address === own)
    })
    .map(({ hash, changes, transaction, height, index, block }) => {
      const isSelf = !!transaction && chain.find(transaction.sender) === own
      const total = changes
        .filter(({ address }) => address === own)
        .reduce((sum, { before = 0n, after }) => sum + after - before, 0n)
      const { tokenId, sender, recipient, amount = 0, memo, isRefused } = transaction ?? {}
      const paid = tokenId || isRefused ? 0n : BigInt(amount)
      const toSelf = isSelf && !!recipient && chain.find(recipient) === own
      return {
        id: height * 1000 + index,
        blockHash: block?.hash ?? hashOf(String(height)),
        blockHeight: height,
        blockTime: Number(block?.time ?? 0) / 1000,
        ...(transaction && { transactionHash: hash }),
        origin: transaction
          ? { type: isSelf ? 'self' : 'account', address: sender }
          : { type: 'reward' },
        total: String(total),
        ...(isSelf && { cost: String(-total - (toSelf ? 0n : paid)) }),
        details: {
          type: tokenId ? 'tokenUpdate' : transaction ? 'transfer' : 'paydayAccountReward',
          outcome: isRefused ? 'reject' : 'success',
          ...(sender && { transferSource: sender, transferDestination: recipient }),
          ...(memo && { memo: writeMemo(memo) }),
          ...(tokenId && { tokenId, tokenAmount: { value: String(amount) } }),
        },
      }
    })
    .reverse()
}

const writeMemo = (memo: string) => Buffer.from(encode(memo)).toString('hex')

import { failure, jsonService, type SandboxService } from '../../service.ts'
import { type AptosChain, type Block, Refusal } from './chain.ts'
import { shorten } from './run.ts'
import { APT, getHolding, getNextUnlock, getStake } from './state.ts'
import { cake, usdc } from './tokens.ts'

type View = { function: string; arguments: string[]; type_arguments: string[] }

/** The part of a node's REST interface that the wallet uses. */
export function createNodeService(chain: AptosChain): SandboxService {
  const describeBlock = (block: Block | undefined) =>
    block
      ? {
          block_height: String(block.height),
          block_hash: block.hash,
          block_timestamp: String(block.time.getTime() * 1000),
        }
      : failure(404, 'block_not_found')

  const views: Record<string, (args: string[], type?: string) => (bigint | number)[]> = {
    '0x1::coin::balance': ([owner = '']) => [getHolding(chain.state(), owner, APT)],
    '0x1::delegation_pool::get_stake': ([pool = '', owner = '']) => {
      const { active, inactive, pendingInactive } = getStake(chain.state(), pool, owner)
      return [active, inactive, pendingInactive]
    },
    '0x1::coin::decimals': (_args, type) => [decimalsOf(type)],
    '0x1::fungible_asset::decimals': ([metadata]) => [decimalsOf(metadata)],
    '0x1::stake::get_lockup_secs': () => [getNextUnlock()],
  }

  const plain = jsonService('aptos', {
    '/': () => ({
      chain_id: 1,
      block_height: String(chain.getBlock()?.height),
      ledger_timestamp: String(Date.now() * 1000),
    }),
    '/accounts/:address': ({ address = '' }) => {
      const sequence = chain.state().sequences.get(address)
      if (sequence === undefined) return failure(404, 'account_not_found')
      return { sequence_number: String(sequence), authentication_key: address }
    },
    '/accounts/:address/transactions': ({ address = '', limit }) =>
      chain
        .listEntries(address)
        .map(({ record }) => record)
        .filter(({ sender }) => sender === shorten(address))
        .slice(0, Number(limit)),
    '/blocks/by_height/:height': ({ height }) => describeBlock(chain.getBlock(Number(height))),
    '/blocks/by_version/:version': ({ version }) =>
      describeBlock(
        chain.getBlock(chain.findEntry(entry => entry.version === Number(version))?.height),
      ),
    '/transactions/by_version/:version': ({ version }) =>
      chain.findEntry(entry => entry.version === Number(version))?.record ??
      failure(404, 'version_not_found'),
    '/transactions/by_hash/:hash': ({ hash = '' }) =>
      chain.findEntry(({ record }) => record.hash === hash)?.record ??
      (chain.isWaiting(hash)
        ? { type: 'pending_transaction', hash }
        : failure(404, 'transaction_not_found')),
    '/view': (_query, body) => {
      const asked = body as View
      const answer = views[asked.function]
      return (
        answer?.(asked.arguments, asked.type_arguments[0]).map(String) ??
        failure(400, 'invalid_input')
      )
    },
  })

  return {
    name: plain.name,
    answer(request) {
      chain.keepTime()
      return request.headers.get('Content-Type')?.endsWith('+bcs')
        ? takeSigned(chain, request)
        : plain.answer(request)
    },
  }
}

const decimalsOf = (contract = '') =>
  [usdc, cake].find(({ contractAddress }) => contractAddress === contract)?.units[0]?.magnitude ?? 0

async function takeSigned(chain: AptosChain, request: Request): Promise<Response> {
  const { readSigned } = await import('./read-transaction.ts')
  const bytes = new Uint8Array(await request.arrayBuffer())
  const signed = readSigned(bytes)
  try {
    const isTried = new URL(request.url).pathname.endsWith('/simulate')
    if (isTried) return Response.json([chain.simulate(signed)])
    return Response.json({ hash: chain.submit(signed, bytes) }, { status: 202 })
  } catch (thrown) {
    if (thrown instanceof Refusal) return failure(400, thrown.message)
    throw thrown
  }
}

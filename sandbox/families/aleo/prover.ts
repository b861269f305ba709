import { failure, type JsonRoutes } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import { type AleoChain, RejectedTransaction } from './chain.ts'
import { type Authorization, isSigned } from './library.ts'

const KEY = hashOf('aleo prover')
/** Leads to the machine that has the key. */
const ROUTE = 'route=7'

type Sealed = { public_key: string; proving_request: ProvingRequest }
type ProvingRequest = {
  authorization: Authorization
  fee_authorization: Authorization | null
  broadcast: boolean
}

/** What only the prover opens. Nobody listens here, so nothing is hidden. */
export const seal = (content: object): string =>
  Buffer.from(JSON.stringify(content)).toString('base64')
export const unseal = (text: string) => JSON.parse(Buffer.from(text, 'base64').toString())

/** Proves nothing: who has signed is all that it looks at. */
export function createProverRoutes(open: () => Promise<AleoChain>): JsonRoutes {
  return {
    'GET /prove/mainnet/pubkey': () =>
      Response.json({ public_key: KEY, key_id: 'prover-1' }, { headers: { 'Set-Cookie': ROUTE } }),

    'POST /prove/mainnet/prove/authorization': async (_query, body, { headers }) => {
      if (headers.get('Cookie') !== ROUTE) return failure(400, 'this machine has no such key')
      const { public_key, proving_request }: Sealed = unseal(
        (body as { ciphertext: string }).ciphertext,
      )
      if (public_key !== KEY) return failure(400, 'the request cannot be read')
      const { authorization, fee_authorization: fee } = proving_request
      const isValid = (await isSigned(authorization)) && (!fee || (await isSigned(fee)))
      if (!isValid) return failure(400, 'the authorization is not valid')
      const chain = await open()
      try {
        const id = chain.submit(authorization, fee ?? undefined)
        return { transaction: { id }, broadcast_result: { status: 'Accepted', status_code: 200 } }
      } catch (error) {
        if (!(error instanceof RejectedTransaction)) throw error
        const { message } = error
        return { transaction: { id: '' }, broadcast_result: { status: 'Rejected', message } }
      }
    },
  }
}

import { z } from 'zod'
import { pickSignature, signedDataSchema } from '#core/crypto-assets/crypto-assets-service.ts'
import { toError } from '#core/errors/typed-error.ts'
import { signingKeys } from '../certificates/signing-keys.ts'
import { defineContextLoader, deviceModelSchema, type LoaderTools } from '../core/context-loader.ts'
import { failure, readAnswer } from '../core/signing-services.ts'
import { loadEach, logFailure, needCertificate } from '../solana-accounts/signed-facts.ts'
import { DEFAULT_NETWORK } from './program-record.ts'

/** The names that the crypto-assets list gives to networks. */
const networkNames = new Map([[DEFAULT_NETWORK, 'solana']])

const name = 'TokenInfoContextLoader'

/** Name and decimals of tokens that a transaction only names by address. */
export function tokenInfoLoader(tools: LoaderTools) {
  return defineContextLoader({
    name,
    types: ['SOLANA_TOKEN_INFO'],
    input: z.object({
      deviceModelId: deviceModelSchema,
      network: z.string().optional(),
      mints: z.array(z.string().min(1)).nonempty(),
    }),
    load({ deviceModelId, network: givenNetwork, mints: givenMints }, logger) {
      const network = givenNetwork || DEFAULT_NETWORK
      const mints = [...new Set(givenMints)]
      logger.debug('[load] Fetching TOKEN_INFO descriptors', {
        data: { network, mintCount: mints.length },
      })
      const certified = needCertificate(
        tools,
        signingKeys.token,
        deviceModelId,
        `${name}: certificate`,
      ).catch(logFailure(logger.warn, '[load] TOKEN_INFO certificate unavailable'))
      return loadEach(mints, async mint => {
        const [certificate, signed] = await Promise.all([
          certified,
          getTokenInfo(tools, mint, network).catch(
            logFailure(logger.warn, '[load] TOKEN_INFO fetch failed', { mint }),
          ),
        ])
        const { mode } = tools.config.cal
        const descriptor = pickSignature(signed, mode)
        if (!descriptor?.signature) {
          logger.warn('[load] TOKEN_INFO missing signature', { data: { mint, mode } })
          throw failure(`${name}: missing '${mode}' signature for mint ${mint}`)
        }
        return { type: 'SOLANA_TOKEN_INFO', payload: { mint, descriptor }, certificate }
      })
    },
  })
}

async function getTokenInfo(
  { config: { cal }, ask }: LoaderTools,
  mint: string,
  network: string,
): Promise<z.infer<typeof signedDataSchema>> {
  const source = 'HttpTokenInfoDataSource'
  const answer = await ask({
    url: cal.url,
    path: ['tokens'],
    params: {
      contract_address: mint,
      network: networkNames.get(network) ?? network,
      output: 'contract_address,network,descriptor',
      ref: `branch:${cal.branch}`,
    },
  }).catch(error => {
    throw failure(`${source}: Failed to fetch token info: ${toError(error).message}`, error)
  })
  const [token] = readAnswer(answer, z.array(z.unknown()).nonempty(), {
    invalid: `${source}: no token info for mint ${mint}`,
  })
  const { data, error } = z.object({ descriptor: signedDataSchema }).safeParse(token)
  if (data) return data.descriptor
  const reason = z.prettifyError(error)
  throw failure(`${source}: malformed descriptor for mint ${mint}: ${reason}`, error)
}

import { z } from 'zod'
import { UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { sendToApi } from '../node/ask-api.ts'

const answer = z.object({ data: z.object({ txHash: z.string().min(1) }) })

export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  try {
    return answer.parse(await sendToApi(context, JSON.parse(signed))).data.txHash
  } catch (error) {
    throw isHttpError(error) ? explain(error) : error
  }
}

/** The service passes on what a node refuses, some of it with status 500. */
function explain(error: Error): Error {
  const { message } = error
  if (/lowerNonceInTx|nonce.*(too low|lower)/i.test(message)) return new UsedNonceError()
  return /transaction generation failed|invalid|insufficient/i.test(message)
    ? new Error(message)
    : error
}

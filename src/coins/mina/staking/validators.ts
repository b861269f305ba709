import { z } from 'zod'
import { log } from '#core/log/log.ts'
import type { CoinApiContext, Page, Validator } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readMinaInfra } from '../config.ts'

const MAX_VALIDATORS_PAGES = 20
const QUERY = 'size=50&orderBy=DESC&sortBy=DELEGATORS&type=ACTIVE&isVerifiedOnly=true'

const producer = z.object({
  validatorAddress: z.string(),
  validatorName: z.string().nullish(),
  /** In percent. */
  validatorFee: z.coerce.number().nullish(),
  validatorImg: z.string().nullish(),
  description: z.string().nullish(),
  website: z.string().nullish(),
})
const directory = z.object({ content: z.array(z.unknown()), last: z.boolean() })

/** Those with the most delegators come first. */
export async function getValidators(
  context: CoinApiContext,
  cursor = '0',
): Promise<Page<Validator>> {
  const { API_MINA_VALIDATORS: address } = await readMinaInfra(context)
  const url = serviceUrl(address, `?page=${cursor}&${QUERY}`)
  const { content, last } = directory.parse((await network({ url, timeout: 30_000 })).data)
  const next = Number(cursor) + 1
  const isEnd = last || content.length === 0
  if (!isEnd && next === MAX_VALIDATORS_PAGES) {
    log(
      'warn',
      `[MINA] the list of validators may be longer than the ${MAX_VALIDATORS_PAGES} pages that were read`,
    )
  }
  return {
    items: await readRecords('mina validators', content, record => [
      toValidator(producer.parse(record)),
    ]),
    ...(!isEnd && next < MAX_VALIDATORS_PAGES && { next: String(next) }),
  }
}

function toValidator(found: z.infer<typeof producer>): Validator {
  const { validatorAddress, validatorName, validatorFee, ...rest } = found
  return {
    address: validatorAddress,
    ...(validatorName && { name: validatorName }),
    ...(typeof validatorFee === 'number' && { commissionRate: String(validatorFee / 100) }),
    ...(rest.validatorImg && { logo: rest.validatorImg }),
    ...(rest.description && { description: rest.description }),
    ...(rest.website && { url: rest.website }),
  }
}

import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Page } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readAllPages } from './history-pages.ts'

// The REST service of Cosmos' nodes, which its documentation calls LCD. `address` is where one stands.

type Params = Record<string, string | undefined>

export async function askLcd<Schema extends z.ZodType>(
  address: string,
  schema: Schema,
  path: string,
  params: Params = {},
): Promise<z.infer<Schema>> {
  const url = serviceUrl(address, path)
  return schema.parse((await network({ url, params })).data)
}

const PAGE_SIZE = '1000'

export const askWholeLcdList = <Item>(
  address: string,
  schema: z.ZodType<Page<Item>>,
  path: string,
): Promise<Item[]> =>
  readAllPages(key =>
    askLcd(address, schema, path, { 'pagination.limit': PAGE_SIZE, 'pagination.key': key }),
  )

/** Of a decimal text; the fractions of a smallest unit belong to nobody yet. */
export const integerPart = z
  .string()
  .regex(/^\d+(\.\d*)?$/)
  .transform(text => BigInt(text.replace(/\..*/, '')))

const date = z.string().transform(text => new Date(text))

/** A page of a list that stands in the member `name`. */
export const lcdPage = <Schema extends z.ZodType>(name: string, item: Schema) =>
  z
    .looseObject({
      [name]: z.array(item).nullable(),
      pagination: z.object({ next_key: z.string().nullish() }).nullish(),
    })
    .transform((page): Page<z.infer<Schema>> => {
      const next = (page.pagination as { next_key?: string } | undefined)?.next_key
      return { items: (page[name] ?? []) as z.infer<Schema>[], ...(next && { next }) }
    })

/** `/cosmos/staking/v1beta1/validators`, which `readLcdValidators` reads one by one. */
export const lcdValidators = lcdPage('validators', z.unknown())

const lcdValidator = z
  .object({
    operator_address: z.string(),
    description: z.object({ moniker: z.string().nullish() }).nullish(),
    commission: z.object({ commission_rates: z.object({ rate: z.string() }) }),
    tokens: integerPart,
  })
  .transform(({ operator_address: address, description, commission, tokens }) => ({
    address,
    name: description?.moniker || address,
    commissionRate: commission.commission_rates.rate,
    balance: tokens,
    apy: 0,
  }))

export async function readLcdValidators({
  items,
  next,
}: Page<unknown>): Promise<Page<z.infer<typeof lcdValidator>>> {
  const read = (record: unknown) => [lcdValidator.parse(record)]
  return { items: await readRecords('cosmos validators', items, read), ...(next && { next }) }
}

/** `/cosmos/staking/v1beta1/delegations/{address}` */
export const lcdDelegations = lcdPage(
  'delegation_responses',
  z
    .object({
      delegation: z.object({ validator_address: z.string() }),
      balance: z.object({ denom: z.string(), amount: integerPart }),
    })
    .transform(({ delegation, balance }) => ({
      validatorAddress: delegation.validator_address,
      ...balance,
    })),
)

/** `/cosmos/staking/v1beta1/delegators/{address}/unbonding_delegations` */
export const lcdUnbondings = lcdPage(
  'unbonding_responses',
  z
    .object({
      validator_address: z.string().min(1),
      entries: z.array(
        z.object({
          creation_height: z.coerce.string(),
          completion_time: date,
          balance: integerPart,
        }),
      ),
    })
    .transform(({ validator_address: validatorAddress, entries }) =>
      entries.map(({ creation_height, completion_time, balance }) => ({
        validatorAddress,
        creationHeight: creation_height,
        completionDate: completion_time,
        amount: balance,
      })),
    ),
)

/** `/cosmos/distribution/v1beta1/delegators/{address}/rewards`, by validator. */
export const lcdRewards = z
  .object({
    rewards: z
      .array(
        z
          .object({
            validator_address: z.string(),
            reward: z.array(z.object({ denom: z.string(), amount: integerPart })).nullish(),
          })
          .transform(({ validator_address: validatorAddress, reward }) => ({
            validatorAddress,
            coins: reward ?? [],
          })),
      )
      .nullable(),
  })
  .transform(({ rewards }) => rewards ?? [])

const lcdRedelegations = lcdPage(
  'redelegation_responses',
  z.object({
    redelegation: z.object({
      validator_src_address: z.string(),
      validator_dst_address: z.string(),
    }),
    entries: z.array(
      z.object({
        redelegation_entry: z.object({ completion_time: date }),
        balance: integerPart,
      }),
    ),
  }),
)

/**
 * What the delegator has moved between validators and has to leave there for a while, as
 * `stakingResources` keeps it. `scale`: smallest units of the account in one of the chain's.
 */
export async function readLcdRedelegations(address: string, delegator: string, scale = 1n) {
  const path = `/cosmos/staking/v1beta1/delegators/${delegator}/redelegations`
  const moves = await askWholeLcdList(address, lcdRedelegations, path)
  return moves.flatMap(({ redelegation, entries }) =>
    entries.map(({ redelegation_entry, balance }) => ({
      validatorSrcAddress: redelegation.validator_src_address,
      validatorDstAddress: redelegation.validator_dst_address,
      amount: new BigNumber(String(balance * scale)),
      completionDate: redelegation_entry.completion_time,
    })),
  )
}

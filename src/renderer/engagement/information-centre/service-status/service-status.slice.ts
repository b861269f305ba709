import { createApi, fakeBaseQuery } from '@reduxjs/toolkit/query/react'
import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'

/** What the wallet reads of the summary; all else in it is left alone. */
const statusSummarySchema = z.looseObject({
  incidents: z
    .array(
      z.looseObject({
        id: z.string(),
        name: z.string(),
        status: z.string().optional(),
        shortlink: z.string().optional(),
        incident_updates: z.array(z.looseObject({ body: z.string() })).default([]),
        components: z.array(z.looseObject({ name: z.string() })).default([]),
      }),
    )
    .default([]),
})

export type StatusSummary = z.infer<typeof statusSummarySchema>
export type StatusIncident = StatusSummary['incidents'][number]

/** How the maker's services are doing, in the words of their status page. */
export async function fetchStatusSummary(signal?: AbortSignal): Promise<unknown> {
  const path = `/v${getEnv('STATUS_API_VERSION')}/summary.json`
  const { data } = await network({ url: serviceUrl(getEnv('STATUS_API_URL'), path), signal })
  return data
}

export const serviceStatusApi = createApi({
  reducerPath: 'serviceStatusApi',
  baseQuery: fakeBaseQuery<{ message: string }>(),
  endpoints: build => ({
    getStatusSummary: build.query<StatusSummary, void>({
      async queryFn(_, { signal }) {
        try {
          return { data: statusSummarySchema.parse(await fetchStatusSummary(signal)) }
        } catch (thrown) {
          return { error: { message: toError(thrown).message } }
        }
      },
    }),
  }),
})

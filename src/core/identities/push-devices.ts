import { createApi } from '@reduxjs/toolkit/query/react'
import { getEnv } from '#core/env/env.ts'
import { networkBaseQuery } from '#core/network/network-base-query.ts'

export type PushDevicesRequest = { equipment_id: string; devices: string[] }

/** Registers the devices that get notifications. */
export const pushDevicesApi = createApi({
  reducerPath: 'pushDevicesApi',
  baseQuery: networkBaseQuery(() => getEnv('PUSH_DEVICES_SERVICE_URL')),
  endpoints: build => ({
    pushDevices: build.mutation<null, PushDevicesRequest>({
      query: data => ({ method: 'POST', url: '/push-devices', data }),
      transformResponse: () => null,
    }),
  }),
})

export const { pushDevices } = pushDevicesApi.endpoints

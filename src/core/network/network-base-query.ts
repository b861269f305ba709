import type { BaseQueryFn } from '@reduxjs/toolkit/query'
import { z } from 'zod'
import { toError } from '#core/errors/typed-error.ts'
import { type NetworkRequest, network } from './network.ts'
import { type HttpFailure, httpErrorToJson, isHttpError } from './network-errors.ts'
import { readRecords } from './read-records.ts'
import { serviceUrl } from './service-address.ts'

export type ServiceRequest = NetworkRequest & {
  /** Checks the answer; one that does not fit is an error of the query. */
  schema?: z.ZodType
  /** Checks each record of a list; those that do not fit are left out. */
  record?: z.ZodType
}

/** An error as the store can hold it. */
export type ServiceError = HttpFailure & { name: string; message: string }

/** Lets a query service send its requests through `network`, below an address in the settings. */
export function networkBaseQuery(
  readAddress: () => string,
): BaseQueryFn<ServiceRequest, unknown, ServiceError> {
  return async ({ schema, record, url, ...request }, { signal }) => {
    try {
      const { data } = await network({
        ...request,
        url: serviceUrl(readAddress(), url),
        signal,
      })
      const answer = schema ? schema.parse(data) : data
      if (!record) return { data: answer }
      const records = z.array(z.unknown()).parse(answer)
      return { data: await readRecords(url, records, one => [record.parse(one)]) }
    } catch (thrown) {
      const error = toError(thrown)
      return {
        error: isHttpError(error)
          ? httpErrorToJson(error)
          : { name: error.name, message: error.message },
      }
    }
  }
}

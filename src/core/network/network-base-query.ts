import type { BaseQueryFn } from '@reduxjs/toolkit/query'
import type { z } from 'zod'
import { toError } from '#core/errors/typed-error.ts'
import { type NetworkRequest, network } from './network.ts'
import { type HttpFailure, httpErrorToJson, isHttpError } from './network-errors.ts'
import { serviceUrl } from './service-address.ts'

export type ServiceRequest = NetworkRequest & {
  /** Checks the answer; one that does not fit is an error of the query. */
  schema?: z.ZodType
}

/** An error as the store can hold it. */
export type ServiceError = HttpFailure & { name: string; message: string }

/** Lets a query service send its requests through `network`, below an address in the settings. */
export function networkBaseQuery(
  readAddress: () => string,
): BaseQueryFn<ServiceRequest, unknown, ServiceError> {
  return async ({ schema, url, ...request }, { signal }) => {
    try {
      const { data } = await network({
        ...request,
        url: serviceUrl(readAddress(), url),
        signal,
      })
      return { data: schema ? schema.parse(data) : data }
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

import { z } from 'zod'
import { defineError, toError } from '#core/errors/typed-error.ts'
import { ExchangeError } from '#exchange/completion/exchange-errors.ts'
import type { JsonRpcErrorObject } from '../types/json-rpc.ts'

export const RpcErrorCode = {
  PARSE_ERROR: -32700,
  INVALID_REQUEST: -32600,
  METHOD_NOT_FOUND: -32601,
  INVALID_PARAMS: -32602,
  /** Whatever the wallet says no to. */
  SERVER_ERROR: -32000,
} as const

/** Goes to the other side as it is. */
export const JsonRpcError = defineError<{ code: number; data?: unknown }>('JsonRpcError')

type ErrorDescriptor = { code: string; message: string; data?: Record<string, unknown> }

/** A refusal that apps can tell by its code. */
export class WalletApiServerError extends Error {
  override name = 'WalletApiServerError'
  readonly context: ErrorDescriptor

  constructor(context: ErrorDescriptor) {
    super(context.message)
    this.context = context
  }
}

export function notImplementedByWallet(methodId: string): WalletApiServerError {
  const message = `the wallet does not offer ${methodId}`
  return new WalletApiServerError({
    code: 'NOT_IMPLEMENTED_BY_WALLET',
    message,
    data: { methodId },
  })
}

export function permissionDenied(methodId: string): WalletApiServerError {
  const message = `permission denied for ${methodId}`
  return new WalletApiServerError({ code: 'PERMISSION_DENIED', message, data: { methodId } })
}

export function genericError(message: string): WalletApiServerError {
  return new WalletApiServerError({ code: 'UNKNOWN_ERROR', message })
}

/** The app has to wait for the answer to what it asked before. */
export function busy(): WalletApiServerError {
  return new WalletApiServerError({ code: 'BUSY', message: 'busy' })
}

/** Only message and name: an error's own fields may hold the wallet's ids of accounts. */
export function toErrorObject(thrown: unknown): JsonRpcErrorObject {
  if (thrown instanceof JsonRpcError) {
    const { code = RpcErrorCode.SERVER_ERROR, message, data } = thrown
    return { code, message, ...(data !== undefined && { data }) }
  }
  if (thrown instanceof z.ZodError) {
    return { code: RpcErrorCode.INVALID_PARAMS, message: z.prettifyError(thrown) }
  }
  const { name, message } = toError(thrown)
  const hasCode = thrown instanceof WalletApiServerError || thrown instanceof ExchangeError
  const code = hasCode ? thrown.context.code : name
  return { code: RpcErrorCode.SERVER_ERROR, message, data: { code } }
}

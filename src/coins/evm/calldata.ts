import { safeEip55 } from './address.ts'
import type { Logger } from './config.ts'

export function isHexString(text: string, byteCount?: number): boolean {
  return (
    /^0x([0-9a-fA-F]{2})*$/.test(text) &&
    (byteCount === undefined || text.length === 2 + 2 * byteCount)
  )
}

export function hasCalldata(data: string | null | undefined): data is string {
  const text = data?.trim().toLowerCase()
  return !!text && text !== '0x'
}

export type ContractInteractionInfo = {
  contractInteraction: 'SmartContractInteraction' | 'SmartContractDeployment'
  contractAddress?: string
  contractPayload: string
}

export function getContractInteractionInfo(
  to: string | null | undefined,
  data: string | null | undefined,
  logger: Logger,
  createdContract?: string | null,
): ContractInteractionInfo | undefined {
  if (!hasCalldata(data)) return undefined
  const contractAddress = safeEip55(createdContract || to, logger)
  return {
    contractInteraction: to ? 'SmartContractInteraction' : 'SmartContractDeployment',
    ...(contractAddress && { contractAddress }),
    contractPayload: `0x${data.trim().replace(/^0x/i, '')}`,
  }
}

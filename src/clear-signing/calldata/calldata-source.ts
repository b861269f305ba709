import { z } from 'zod'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { signingKeys } from '../certificates/signing-keys.ts'
import type { ClearSignContext } from '../core/clear-sign-context.ts'
import type { LoaderTools } from '../core/context-loader.ts'
import { appendSignatureToPayload, CALLDATA_SIGNATURE_TAG } from '../core/signed-payload.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'
import { type CalldataDescriptor, calldataDescriptorSchema } from './calldata-descriptor.ts'
import { getReference } from './field-reference.ts'

export type CalldataRequest = {
  chainId: number
  address: string
  selector: string
  deviceModelId: DeviceModelId
}

const source = 'HttpCalldataDescriptorDataSource'

/** What the list says of a call: to an application's contract, or to a token. */
export async function getCalldataDescriptors(
  tools: LoaderTools,
  collection: 'dapps' | 'tokens',
  { chainId, address, selector, deviceModelId }: CalldataRequest,
): Promise<ClearSignContext[]> {
  const { cal } = tools.config
  const answer = await tools
    .ask({
      url: cal.url,
      path: [collection],
      params: {
        output: 'descriptors_calldata',
        chain_id: chainId,
        contracts: address,
        contract_address: address,
        ref: `branch:${cal.branch}`,
      },
    })
    .catch(error => failWith(`${source}: Failed to fetch calldata descriptors: ${error}`)(error))
  const records = readAnswer(answer, z.array(z.unknown()), {
    invalid: `${source}: Response is not an array`,
  })
  if (!records.length)
    throw failure(`${source}: No data for contract ${address} and selector ${selector}`)

  const [contract, call] = [address.toLowerCase(), selector.toLowerCase()]
  const schema = z.object({
    descriptors_calldata: z.object({
      [contract]: z.object({ [call]: calldataDescriptorSchema(cal.mode) }),
    }),
  })
  for (const record of records) {
    const found = schema.safeParse(record).data?.descriptors_calldata[contract]?.[call]
    if (found) return describeCall(tools, found, deviceModelId)
  }
  throw failure(`${source}: Invalid response for contract ${contract} and selector ${call}`)
}

async function describeCall(
  { loadCertificate }: LoaderTools,
  { transaction_info, enums, fields }: CalldataDescriptor,
  targetDevice: string,
): Promise<ClearSignContext[]> {
  const certificate = await loadCertificate({ ...signingKeys.calldata, targetDevice })
  const sign = ({ data, signature }: { data: string; signature: string }) =>
    appendSignatureToPayload(data, signature, CALLDATA_SIGNATURE_TAG)
  const entries = Object.entries(enums)
    .flatMap(([id, values]) =>
      Object.entries(values).map(([value, signed]) => ({
        id: Number(id),
        value: Number(value),
        payload: sign(signed),
      })),
    )
    .sort((one, other) => one.id - other.id || one.value - other.value)
  return [
    {
      type: 'ETHEREUM_TRANSACTION_INFO',
      payload: sign(transaction_info.descriptor),
      certificate,
    },
    ...entries.map(entry => ({ type: 'ETHEREUM_ENUM' as const, ...entry, certificate })),
    ...fields.map(({ descriptor, param }) => ({
      type: 'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION' as const,
      payload: descriptor,
      reference: getReference(param),
    })),
  ]
}

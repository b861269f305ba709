import { IDL } from '@icp-sdk/core/candid'
// As the network publishes them. The package does not export them.
import { idlFactory as index } from '../../../node_modules/@icp-sdk/canisters/declarations/ledger-icp/index.idl.js'
import { idlFactory as ledger } from '../../../node_modules/@icp-sdk/canisters/declarations/ledger-icp/ledger.idl.js'
import { idlFactory as governance } from '../../../node_modules/@icp-sdk/canisters/declarations/nns/governance.idl.js'

const factories = { index, ledger, governance }
export type CanisterName = keyof typeof factories

export const canisterIds: Record<CanisterName, string> = {
  index: 'qhbym-qaaaa-aaaaa-aaafq-cai',
  ledger: 'ryjl3-tyaaa-aaaaa-aaaba-cai',
  governance: 'rrkah-fqaaa-aaaaa-aaaaq-cai',
}

const services = Object.fromEntries(
  Object.entries(factories).map(([name, factory]) => [name, factory({ IDL })]),
)

export function getMethod(canister: CanisterName, name: string): IDL.FuncClass {
  const [, method] = services[canister]?._fields.find(([known]) => known === name) ?? []
  if (!method) throw new Error(`${canister} has no method ${name}`)
  return method
}

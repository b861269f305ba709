import { PreparedTransaction, type Value } from '@canton-network/core-ledger-proto'

/** The ledger's programs, by what follows from their code. */
export const packages = {
  wallet: '7c1a'.repeat(16),
  interface: '55ba'.repeat(16),
  /** Bears the names of the first, and does something else. */
  foreign: 'bad0'.repeat(16),
}

export type Transfer = {
  sender: string
  receiver: string
  /** As the ledger writes it. */
  amount: string
  instrument: { id: string; admin: string }
  executeBefore: bigint
  reason?: string | undefined
}

export const value = {
  party: (party: string): Value => ({ sum: { oneofKind: 'party', party } }),
  text: (text: string): Value => ({ sum: { oneofKind: 'text', text } }),
  numeric: (numeric: string): Value => ({ sum: { oneofKind: 'numeric', numeric } }),
  time: (micros: bigint): Value => ({
    sum: { oneofKind: 'timestamp', timestamp: String(micros) },
  }),
  record: (fields: Record<string, Value>): Value => ({
    sum: {
      oneofKind: 'record',
      record: { fields: Object.entries(fields).map(([label, value]) => ({ label, value })) },
    },
  }),
}

const REASON = 'splice.lfdecentralizedtrust.org/reason'

const writeTransfer = (transfer: Transfer): Value =>
  value.record({
    sender: value.party(transfer.sender),
    receiver: value.party(transfer.receiver),
    amount: value.numeric(transfer.amount),
    instrumentId: value.record({
      admin: value.party(transfer.instrument.admin),
      id: value.text(transfer.instrument.id),
    }),
    executeBefore: value.time(transfer.executeBefore),
    meta: value.record({
      values: {
        sum: {
          oneofKind: 'textMap',
          textMap: {
            entries: transfer.reason ? [{ key: REASON, value: value.text(transfer.reason) }] : [],
          },
        },
      },
    }),
  })

type Request = {
  party: string
  choice: string
  /** The contract that it acts on. */
  contractId: string
  transfer: Transfer
  packageId?: string | undefined
}

/** What an own party can do: a payment, or one of three answers to an offer. */
export function writeTransaction(request: Request): Uint8Array {
  const { party, choice, contractId, transfer, packageId = packages.wallet } = request
  const time = BigInt(Date.now()) * 1000n
  const isPayment = choice === 'TransferFactory_Transfer'
  const argument = value.record({ transfer: writeTransfer(transfer) })
  const parties = { signatories: [transfer.sender], stakeholders: [transfer.sender] }
  const template = (entityName: string) => ({
    packageId,
    moduleName: 'Splice.Transfers',
    entityName,
  })
  const contract = (contractId: string, entityName: string) => ({
    ...parties,
    contractId,
    argument,
    lfVersion: '2.1',
    packageName: 'splice-wallet',
    templateId: template(entityName),
  })
  return PreparedTransaction.toBinary({
    transaction: {
      version: '2.1',
      roots: ['0'],
      nodes: [
        {
          oneofKind: 'exercise' as const,
          exercise: {
            ...parties,
            contractId,
            lfVersion: '2.1',
            packageName: 'splice-wallet',
            templateId: template(isPayment ? 'TransferRules' : 'TransferInstruction'),
            interfaceId: {
              packageId: packages.interface,
              moduleName: 'Splice.Api',
              entityName: 'Transfer',
            },
            actingParties: [party],
            choiceId: choice,
            chosenValue: isPayment ? argument : value.record({}),
            consuming: !isPayment,
            children: ['1'],
            choiceObservers: [],
          },
        },
        { oneofKind: 'create' as const, create: contract(randomId(), 'Holding') },
      ].map((nodeType, id) => ({
        nodeId: String(id),
        versionedNode: { oneofKind: 'v1' as const, v1: { nodeType } },
      })),
      nodeSeeds: [0, 1].map(nodeId => ({
        nodeId,
        seed: crypto.getRandomValues(new Uint8Array(32)),
      })),
    },
    metadata: {
      submitterInfo: { actAs: [party], commandId: crypto.randomUUID() },
      synchronizerId: 'global-domain::1220',
      mediatorGroup: 0,
      transactionUuid: crypto.randomUUID(),
      preparationTime: time,
      inputContracts: [
        {
          contract: { oneofKind: 'v1', v1: contract(contractId, 'Input') },
          createdAt: time - 1n,
          eventBlob: new Uint8Array(600).fill(7),
        },
      ],
      globalKeyMapping: [],
    },
  })
}

/** Of a contract. */
export const randomId = (): string =>
  `00${Buffer.from(crypto.getRandomValues(new Uint8Array(33))).toString('hex')}`

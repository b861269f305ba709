import type { AccountInfoResponse, ServerInfoResponse, SubmitResponse } from 'xrpl'
import type { BalanceChange } from '../../account-chain.ts'
import { jsonService, type SandboxService } from '../../service.ts'
import type { Ledger, LedgerEntry, XrpLedger } from './ledger.ts'
import { describeResult, FEE, isTaken, RESERVE } from './rules.ts'

type Params = {
  account: string
  ledger_index: number | 'validated' | 'current'
  ledger_index_min?: number
  marker?: number
  tx_blob: string
  transaction: string
}
/** Holds the names and types in the answers to those of real nodes. */
type PartOf<Whole> = Whole extends object ? { [Key in keyof Whole]?: PartOf<Whole[Key]> } : Whole
type AnswerTo<Response extends { result: unknown }> = PartOf<Response['result']>

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2

/** The part of a node's JSON-RPC interface that the wallet uses. */
export function createNodeService(ledger: XrpLedger): SandboxService {
  const methods: Record<string, (params: Params) => object> = {
    server_info: (): AnswerTo<ServerInfoResponse> => ({
      info: {
        network_id: 0,
        complete_ledgers: `1-${ledger.openHeight() - 1}`,
        validated_ledger: {
          base_fee_xrp: Number(FEE) / 1e6,
          reserve_base_xrp: Number(RESERVE) / 1e6,
          reserve_inc_xrp: 0.2,
        },
      },
    }),

    account_info({ account, ledger_index }): AnswerTo<AccountInfoResponse> | { error: string } {
      const found =
        ledger_index === 'current' ? ledger.getCurrentAccount(account) : ledger.getAccount(account)
      if (!found) return { error: 'actNotFound' }
      return {
        account_data: {
          Balance: String(found.balance),
          OwnerCount: 0,
          Sequence: found.sequence,
        },
        account_flags: { requireDestinationTag: ledger.needsTag(account) },
      }
    },

    account_tx({ account, ledger_index_min, marker = 0 }) {
      const entries = ledger.listEntries(account, ledger_index_min)
      const end = marker + PAGE_SIZE
      return {
        transactions: entries.slice(marker, end).map(describeEntry),
        ...(end < entries.length && { marker: end }),
      }
    },

    ledger({ ledger_index }) {
      const found = ledger.getBlock(ledger_index === 'validated' ? undefined : Number(ledger_index))
      if (!found) return { error: 'lgrNotFound' }
      const { height, hash, time, entries } = found
      return {
        ledger_index: height,
        ledger: {
          ledger_hash: hash,
          close_time_iso: time.toISOString(),
          parent_hash: ledger.getBlock(height - 1)?.hash,
          transactions: entries.map(entry => describeEntry({ ...entry, block: found })),
        },
      }
    },

    ledger_current: () => ({ ledger_current_index: ledger.openHeight() }),

    submit({ tx_blob }): AnswerTo<SubmitResponse> {
      const { hash, result } = ledger.submit(tx_blob)
      // Also of what no ledger can take any more, so that the wallet has to look at the result.
      return { ...describeResult(result), applied: isTaken(result), kept: true, tx_json: { hash } }
    },

    tx({ transaction }) {
      return ledger.hasTransaction(transaction) ? { hash: transaction } : { error: 'txnNotFound' }
    },
  }

  return jsonService('xrp', {
    '/': (_query, body) => {
      const { method, params } = body as { method: string; params: [Params] }
      ledger.keepTime()
      const answer = methods[method]?.(params[0]) ?? { error: 'unknownCmd' }
      return { result: { ...answer, status: 'error' in answer ? 'error' : 'success' } }
    },
  })
}

function describeEntry({ hash, transaction, changes, block }: LedgerEntry & { block: Ledger }) {
  const { payment, result } = transaction
  return {
    hash,
    tx_json: payment,
    meta: { TransactionResult: result, AffectedNodes: changes.map(describeChange) },
    ledger_index: block.height,
    ledger_hash: block.hash,
    close_time_iso: block.time.toISOString(),
  }
}

function describeChange({ address, before, after }: BalanceChange): object {
  const fields = { Account: address, Balance: String(after) }
  const LedgerEntryType = 'AccountRoot'
  if (before === undefined) return { CreatedNode: { LedgerEntryType, NewFields: fields } }
  const PreviousFields = { Balance: String(before) }
  return { ModifiedNode: { LedgerEntryType, FinalFields: fields, PreviousFields } }
}

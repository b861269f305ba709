import type { AccountInfoResponse, ServerInfoResponse, SubmitResponse } from 'xrpl'
import { jsonService, type SandboxService } from '../../service.ts'
import type { Ledger, LedgerEntry, XrpLedger } from './ledger.ts'
import { describeResult, FEE, isTaken, RESERVE } from './rules.ts'

type Params = {
  account: string
  ledger_index: number | 'validated' | 'current'
  ledger_index_min?: number
  marker?: number
  tx_blob: string
}
/** Holds the names and types in the answers to those of real nodes. */
type PartOf<Whole> = Whole extends object ? { [Key in keyof Whole]?: PartOf<Whole[Key]> } : Whole
type AnswerTo<Response extends { result: unknown }> = PartOf<Response['result']>

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2

/** Milliseconds after which a question finds a new ledger. */
const LEDGER_TIME = 4000

/** The part of a node's JSON-RPC interface that the wallet uses. */
export function createNodeService(ledger: XrpLedger): SandboxService {
  const methods: Record<string, (params: Params) => object> = {
    server_info: (): AnswerTo<ServerInfoResponse> => ({
      info: {
        complete_ledgers: `1-${ledger.currentIndex() - 1}`,
        validated_ledger: {
          base_fee_xrp: Number(FEE) / 1e6,
          reserve_base_xrp: Number(RESERVE) / 1e6,
          reserve_inc_xrp: 0.2,
        },
      },
    }),

    account_info({ account, ledger_index }): AnswerTo<AccountInfoResponse> | { error: string } {
      const found = ledger.getAccount(account, ledger_index === 'current')
      if (!found) return { error: 'actNotFound' }
      const { balance, sequence, needsTag = false } = found
      return {
        account_data: { Balance: String(balance), OwnerCount: 0, Sequence: sequence },
        account_flags: { requireDestinationTag: needsTag },
      }
    },

    account_tx({ account, ledger_index_min = 1, marker = 0 }) {
      const entries = ledger.listEntries(account, ledger_index_min)
      const end = marker + PAGE_SIZE
      return {
        transactions: entries.slice(marker, end).map(describeEntry),
        ...(end < entries.length && { marker: end }),
      }
    },

    ledger({ ledger_index }) {
      const found = ledger.getLedger(
        ledger_index === 'validated' ? undefined : Number(ledger_index),
      )
      if (!found) return { error: 'lgrNotFound' }
      const { index, hash, time, entries } = found
      return {
        ledger_index: index,
        ledger: {
          ledger_hash: hash,
          close_time_iso: time.toISOString(),
          parent_hash: ledger.getLedger(index - 1)?.hash,
          transactions: entries.map(entry => describeEntry({ ...entry, ledger: found })),
        },
      }
    },

    ledger_current: () => ({ ledger_current_index: ledger.currentIndex() }),

    submit({ tx_blob }): AnswerTo<SubmitResponse> {
      const { hash, result } = ledger.submit(tx_blob)
      return { ...describeResult(result), applied: isTaken(result), tx_json: { hash } }
    },
  }

  return jsonService('xrp', {
    '/': (_query, body) => {
      const { method, params } = body as { method: string; params: [Params] }
      if (Date.now() - Number(ledger.getLedger()?.time) > LEDGER_TIME) ledger.close()
      const answer = methods[method]?.(params[0]) ?? { error: 'unknownCmd' }
      return { result: { ...answer, status: 'error' in answer ? 'error' : 'success' } }
    },
  })
}

function describeEntry({ hash, payment, result, nodes, ledger }: LedgerEntry & { ledger: Ledger }) {
  return {
    hash,
    tx_json: payment,
    meta: { TransactionResult: result, AffectedNodes: nodes },
    ledger_index: ledger.index,
    ledger_hash: ledger.hash,
    close_time_iso: ledger.time.toISOString(),
  }
}

import { IDL } from '@icp-sdk/core/candid'
import { GOVERNANCE_CANISTER } from '../address.ts'

// What the wallet uses of three of the network's programs. Fields and choices that are not declared are
// left out when an answer is read.

/** One method of a program, with the types of what it takes and answers. */
export type CanisterMethod = { canister: string; name: string; takes?: IDL.Type; gives: IDL.Type }

const { Nat8, Nat32, Nat64, Int32, Text, Bool, Null, Principal, Vec, Opt, Record, Variant } = IDL

const LEDGER_CANISTER = 'ryjl3-tyaaa-aaaaa-aaaba-cai'
const INDEX_CANISTER = 'qhbym-qaaaa-aaaaa-aaafq-cai'

const Bytes = Vec(Nat8)
const Tokens = Record({ e8s: Nat64 })
const Time = Record({ timestamp_nanos: Nat64 })
const Nothing = Record({})

export const transfer: CanisterMethod = {
  canister: LEDGER_CANISTER,
  name: 'transfer',
  takes: Record({
    to: Bytes,
    fee: Tokens,
    memo: Nat64,
    from_subaccount: Opt(Bytes),
    created_at_time: Opt(Time),
    amount: Tokens,
  }),
  gives: Variant({
    Ok: Nat64,
    Err: Variant({
      BadFee: Record({ expected_fee: Tokens }),
      InsufficientFunds: Record({ balance: Tokens }),
      TxTooOld: Record({ allowed_window_nanos: Nat64 }),
      TxCreatedInFuture: Null,
      TxDuplicate: Record({ duplicate_of: Nat64 }),
    }),
  }),
}

/** Those that are in no archive yet. */
export const queryBlocks: CanisterMethod = {
  canister: LEDGER_CANISTER,
  name: 'query_blocks',
  takes: Record({ start: Nat64, length: Nat64 }),
  gives: Record({ chain_length: Nat64, blocks: Vec(Record({ timestamp: Time })) }),
}

export const getBalance: CanisterMethod = {
  canister: INDEX_CANISTER,
  name: 'get_account_identifier_balance',
  takes: Text,
  gives: Nat64,
}

/** The same without the delay of the index. */
export const getLedgerBalance: CanisterMethod = {
  canister: LEDGER_CANISTER,
  name: 'account_balance',
  takes: Record({ account: Bytes }),
  gives: Tokens,
}

export const getIndexStatus: CanisterMethod = {
  canister: INDEX_CANISTER,
  name: 'status',
  gives: Record({ num_blocks_synced: Nat64 }),
}

export const getTransactions: CanisterMethod = {
  canister: INDEX_CANISTER,
  name: 'get_account_identifier_transactions',
  takes: Record({ max_results: Nat64, start: Opt(Nat64), account_identifier: Text }),
  gives: Variant({
    Ok: Record({
      balance: Nat64,
      oldest_tx_id: Opt(Nat64),
      transactions: Vec(
        Record({
          id: Nat64,
          transaction: Record({
            memo: Nat64,
            icrc1_memo: Opt(Bytes),
            timestamp: Opt(Time),
            created_at_time: Opt(Time),
            operation: Variant({
              Approve: Record({ fee: Tokens, from: Text, spender: Text }),
              Burn: Record({ from: Text, amount: Tokens, spender: Opt(Text) }),
              Mint: Record({ to: Text, amount: Tokens }),
              Transfer: Record({
                to: Text,
                fee: Tokens,
                from: Text,
                amount: Tokens,
                spender: Opt(Text),
              }),
            }),
          }),
        }),
      ),
    }),
    Err: Record({ message: Text }),
  }),
}

const NeuronId = Record({ id: Nat64 })
const Failure = Record({ error_message: Text, error_type: Int32 })
const NeuronPlace = Variant({ Subaccount: Bytes, NeuronId })
const NewNeuron = Record({ created_neuron_id: Opt(NeuronId) })

const inGovernance = (name: string, takes: IDL.Type, gives: IDL.Type): CanisterMethod => ({
  canister: GOVERNANCE_CANISTER,
  name,
  takes,
  gives,
})

export const claimNeuron = inGovernance(
  'claim_or_refresh_neuron_from_account',
  Record({ controller: Opt(Principal), memo: Nat64 }),
  Record({ result: Opt(Variant({ Error: Failure, NeuronId })) }),
)

/** What everybody may know of a neuron. */
export const getNeuronInfo = inGovernance(
  'get_neuron_info_by_id_or_subaccount',
  NeuronPlace,
  Variant({
    Ok: Record({
      id: Opt(NeuronId),
      state: Int32,
      stake_e8s: Nat64,
      dissolve_delay_seconds: Nat64,
      age_seconds: Nat64,
    }),
    Err: Failure,
  }),
)

export const listNeurons = inGovernance(
  'list_neurons',
  Record({
    neuron_ids: Vec(Nat64),
    include_neurons_readable_by_caller: Bool,
    include_empty_neurons_readable_by_caller: Opt(Bool),
    include_public_neurons_in_full_neurons: Opt(Bool),
    page_number: Opt(Nat64),
    page_size: Opt(Nat64),
    neuron_subaccounts: Opt(Vec(Record({ subaccount: Bytes }))),
  }),
  Record({
    full_neurons: Vec(
      Record({
        id: Opt(NeuronId),
        controller: Opt(Principal),
        account: Bytes,
        hot_keys: Vec(Principal),
        cached_neuron_stake_e8s: Nat64,
        neuron_fees_e8s: Nat64,
        maturity_e8s_equivalent: Nat64,
        staked_maturity_e8s_equivalent: Opt(Nat64),
        auto_stake_maturity: Opt(Bool),
        created_timestamp_seconds: Nat64,
        aging_since_timestamp_seconds: Nat64,
        spawn_at_timestamp_seconds: Opt(Nat64),
        voting_power_refreshed_timestamp_seconds: Opt(Nat64),
        dissolve_state: Opt(
          Variant({ DissolveDelaySeconds: Nat64, WhenDissolvedTimestampSeconds: Nat64 }),
        ),
        followees: Vec(IDL.Tuple(Int32, Record({ followees: Vec(NeuronId) }))),
      }),
    ),
    total_pages_available: Opt(Nat64),
  }),
)

export const manageNeuron = inGovernance(
  'manage_neuron',
  Record({
    id: Opt(NeuronId),
    neuron_id_or_subaccount: Opt(NeuronPlace),
    command: Opt(
      Variant({
        Spawn: Record({
          percentage_to_spawn: Opt(Nat32),
          new_controller: Opt(Principal),
          nonce: Opt(Nat64),
        }),
        Split: Record({ amount_e8s: Nat64, memo: Opt(Nat64) }),
        Follow: Record({ topic: Int32, followees: Vec(NeuronId) }),
        ClaimOrRefresh: Record({ by: Opt(Variant({ NeuronIdOrSubaccount: Nothing })) }),
        Configure: Record({
          operation: Opt(
            Variant({
              RemoveHotKey: Record({ hot_key_to_remove: Opt(Principal) }),
              AddHotKey: Record({ new_hot_key: Opt(Principal) }),
              ChangeAutoStakeMaturity: Record({
                requested_setting_for_auto_stake_maturity: Bool,
              }),
              StopDissolving: Nothing,
              StartDissolving: Nothing,
              IncreaseDissolveDelay: Record({ additional_dissolve_delay_seconds: Nat32 }),
            }),
          ),
        }),
        StakeMaturity: Record({ percentage_to_stake: Opt(Nat32) }),
        Disburse: Record({ to_account: Opt(Record({ hash: Bytes })), amount: Opt(Tokens) }),
        RefreshVotingPower: Nothing,
      }),
    ),
  }),
  Record({
    command: Opt(
      Variant({
        Error: Failure,
        Spawn: NewNeuron,
        Split: NewNeuron,
        Follow: Nothing,
        ClaimOrRefresh: Record({ refreshed_neuron_id: Opt(NeuronId) }),
        Configure: Nothing,
        StakeMaturity: Record({ maturity_e8s: Nat64, staked_maturity_e8s: Nat64 }),
        Disburse: Record({ transfer_block_height: Nat64 }),
        RefreshVotingPower: Nothing,
      }),
    ),
  }),
)

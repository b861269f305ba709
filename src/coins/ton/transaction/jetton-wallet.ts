import { Address, beginCell, Cell, contractAddress } from '@ton/core'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import type { TonIntent } from '../intent.ts'
import { askNode } from '../node/ask-node.ts'

/** Of the contract that an indexer calls the owner's wallet of a jetton. */
export type WalletProof = 'proven' | 'unknown' | 'false'
type Contract = { code: Cell; data: Cell }
type Claim = { owner: Address; master: Address; address: Address }
type States = { accounts: { code_boc?: string | null; data_boc?: string | null }[] }

/** Bits that stand before the balance: some jettons, USDT among them, keep a status there. */
const forms = [0, 4]

/**
 * The device shows the wallet's contract, not the token: who names that of another jetton makes the
 * user send this one. An address is made of the contract's first code and data, which name both.
 */
function proveJettonWallet({ code, data }: Contract, claim: Claim): WalletProof {
  for (const statusBits of forms) {
    const found = readFirstState(data, statusBits)
    if (!found || !contractAddress(0, { code, data: found.firstData }).equals(claim.address))
      continue
    const isRight = found.owner.equals(claim.owner) && found.master.equals(claim.master)
    return isRight ? 'proven' : 'false'
  }
  return 'unknown'
}

/** As it was when the wallet was made, without a balance. */
function readFirstState(data: Cell, statusBits: number) {
  try {
    const slice = data.beginParse()
    slice.loadBits(statusBits)
    slice.loadCoins()
    const owner = slice.loadAddress()
    const master = slice.loadAddress()
    const firstData = beginCell()
      .storeUint(0, statusBits)
      .storeCoins(0)
      .storeAddress(owner)
      .storeAddress(master)
      .storeSlice(slice)
      .endCell()
    return { owner, master, firstData }
  } catch {
    return undefined
  }
}

const askForProof = createAsyncCache(
  async (context: CoinApiContext, owner: string, master: string, address: string) => {
    const { accounts } = await askNode<States>(context, '/accountStates', { address })
    const { code_boc, data_boc } = accounts[0] ?? {}
    if (!code_boc || !data_boc) return 'unknown'
    return proveJettonWallet(
      { code: Cell.fromBase64(code_boc), data: Cell.fromBase64(data_boc) },
      {
        owner: Address.parse(owner),
        master: Address.parse(master),
        address: Address.parse(address),
      },
    )
  },
  (_context, ...claim) => claim.join(' '),
  { ttl: 60 * 60 * 1000, max: 100 },
)

/** Throws when it belongs to another jetton. */
export async function checkJettonWallet(
  context: CoinApiContext,
  { sender, asset, data }: TonIntent,
): Promise<WalletProof> {
  const wallet = data?.type === 'jetton' ? data.wallet : undefined
  if (!wallet || !asset.assetReference) return 'unknown'
  const proof = await askForProof(context, sender, asset.assetReference, wallet)
  if (proof === 'false') throw new UntrueChainData()
  return proof
}

/** Each jetton has a wallet of its own. */
export function isWalletOfTwo({ data }: TonIntent, balances: Balance[]): boolean {
  const wallet = data?.type === 'jetton' ? data.wallet : undefined
  return !!wallet && balances.filter(({ details }) => details?.jettonWallet === wallet).length > 1
}

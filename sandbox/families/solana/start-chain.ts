import { utf8ToBytes } from '@noble/hashes/utils.js'
import {
  AccountRole,
  type Address,
  address,
  appendTransactionMessageInstructions,
  type Blockhash,
  createKeyPairSignerFromPrivateKeyBytes,
  createTransactionMessage,
  getAddressEncoder,
  type Instruction,
  lamports,
  pipe,
  setTransactionMessageFeePayerSigner,
  setTransactionMessageLifetimeUsingBlockhash,
  signTransactionMessageWithSigners,
} from '@solana/kit'
import { getCreateAccountInstruction, getTransferSolInstruction } from '@solana-program/system'
import {
  findAssociatedTokenPda,
  getCreateAssociatedTokenIdempotentInstruction,
  getInitializeMint2Instruction,
  getMintEncoder,
  getMintToInstruction,
  getTransferCheckedInstruction,
  TOKEN_PROGRAM_ADDRESS,
} from '@solana-program/token'
import { createMachine, type SolanaMachine } from './machine.ts'
import { TOKEN_2022_PROGRAM, VOTE_PROGRAM } from './programs.ts'
import { bonk, toll, usdc } from './tokens.ts'

const SOL = 10n ** 9n
const signerOf = (name: string) =>
  createKeyPairSignerFromPrivateKeyBytes(utf8ToBytes(name.padEnd(32)))

export const getValidator = async (): Promise<Address> => (await signerOf('validator')).address

/** Money and tokens for the device's first account, and one validator. */
export async function startChain(owner: Address): Promise<SolanaMachine> {
  const machine = createMachine()
  const { svm } = machine
  const [faucet, validator, tollMint] = await Promise.all(
    ['faucet', 'validator', 'toll'].map(signerOf),
  )
  if (!faucet || !validator || !tollMint) throw new Error('signers')
  svm.airdrop(faucet.address, lamports(100_000n * SOL))

  const send = async (...instructions: Instruction[]) => {
    const lifetime = {
      blockhash: machine.getBlockhash() as Blockhash,
      lastValidBlockHeight: BigInt(machine.getBlockHeight() + 150),
    }
    const message = pipe(
      createTransactionMessage({ version: 'legacy' }),
      draft => setTransactionMessageFeePayerSigner(faucet, draft),
      draft => setTransactionMessageLifetimeUsingBlockhash(lifetime, draft),
      draft => appendTransactionMessageInstructions(instructions, draft),
    )
    machine.execute(await signTransactionMessageWithSigners(message))
  }
  const create = (newAccount: typeof faucet, space: number, programAddress: Address) =>
    getCreateAccountInstruction({
      payer: faucet,
      newAccount,
      lamports: svm.minimumBalanceForRentExemption(BigInt(space)),
      space,
      programAddress,
    })

  await send(
    create(validator, VOTE_ACCOUNT_SIZE, VOTE_PROGRAM),
    initializeVoteAccount(validator.address, faucet.address),
  )
  for (const amount of [20n * SOL, 5n * SOL, SOL / 2n]) {
    await send(getTransferSolInstruction({ source: faucet, destination: owner, amount }))
  }

  // At their well-known addresses, for which nobody here has the keys.
  for (const { contractAddress, units } of [usdc, bonk]) {
    const data = getMintEncoder().encode({
      mintAuthority: faucet.address,
      supply: 0n,
      decimals: units[0]?.magnitude ?? 0,
      isInitialized: true,
      freezeAuthority: null,
    })
    svm.setAccount({
      address: address(contractAddress),
      data,
      executable: false,
      lamports: lamports(SOL),
      programAddress: TOKEN_PROGRAM_ADDRESS,
      space: BigInt(data.length),
    })
  }
  await send(
    create(tollMint, TOLL_MINT_SIZE, TOKEN_2022_PROGRAM),
    chargeOnePercent(tollMint.address),
    getInitializeMint2Instruction(
      { mint: tollMint.address, decimals: 2, mintAuthority: faucet.address },
      { programAddress: TOKEN_2022_PROGRAM },
    ),
  )
  for (const [token, program, amount] of [
    [usdc, TOKEN_PROGRAM_ADDRESS, 250_000_000n],
    [toll, TOKEN_2022_PROGRAM, 100_000n],
  ] as const) {
    const mint = address(token.contractAddress)
    const findAccount = async (holder: Address) =>
      (await findAssociatedTokenPda({ owner: holder, mint, tokenProgram: program }))[0]
    const source = await findAccount(faucet.address)
    const destination = await findAccount(owner)
    const open = (holder: Address, ata: Address) =>
      getCreateAssociatedTokenIdempotentInstruction({
        payer: faucet,
        ata,
        owner: holder,
        mint,
        tokenProgram: program,
      })
    const config = { programAddress: program }
    await send(
      open(faucet.address, source),
      getMintToInstruction(
        { mint, token: source, mintAuthority: faucet, amount: amount * 2n },
        config,
      ),
    )
    const decimals = token.units[0]?.magnitude ?? 0
    await send(
      open(owner, destination),
      getTransferCheckedInstruction(
        { source, mint, destination, authority: faucet, amount, decimals },
        config,
      ),
    )
  }
  return machine
}

const VOTE_ACCOUNT_SIZE = 3762
const COMMISSION = 5

function initializeVoteAccount(voteAccount: Address, node: Address): Instruction {
  const key = getAddressEncoder().encode(node)
  const readonly = (text: string) => ({ address: address(text), role: AccountRole.READONLY })
  return {
    programAddress: VOTE_PROGRAM,
    accounts: [
      { address: voteAccount, role: AccountRole.WRITABLE },
      readonly('SysvarRent111111111111111111111111111111111'),
      readonly('SysvarC1ock11111111111111111111111111111111'),
      { address: node, role: AccountRole.READONLY_SIGNER },
    ],
    data: Uint8Array.of(0, 0, 0, 0, ...key, ...key, ...key, COMMISSION),
  }
}

/** A mint, its kind and one extension of 108 bytes. */
const TOLL_MINT_SIZE = 165 + 1 + 4 + 108

/** The issuer of the token keeps a hundredth of each transfer, but 5 tokens at most. */
function chargeOnePercent(mint: Address): Instruction {
  const data = Buffer.alloc(14)
  data.set([26, 0, 0, 0]) // nobody may change or collect it
  data.writeUInt16LE(100, 4)
  data.writeBigUInt64LE(500n, 6)
  return {
    programAddress: TOKEN_2022_PROGRAM,
    accounts: [{ address: mint, role: AccountRole.WRITABLE }],
    data,
  }
}

import { parseEther } from 'ethers'
import { place } from '../evm/chain/contracts.ts'
import { HARDENED, type OpenedChain, openChain } from '../evm/chain/open-chain.ts'
import { contracts, groups } from './addresses.ts'
import compiled from './contracts/compiled.json'
import { withTokenFees } from './token-fees.ts'
import { feeCurrencies, tokens } from './tokens.ts'

const { registry, accounts, lockedGold, election } = contracts

export function openCelo(): Promise<OpenedChain> {
  return openChain(
    {
      currencyId: 'celo',
      chainId: 42220,
      baseFee: 25n * 10n ** 9n,
      // Celo's coin is a token by itself: this one is only what every chain here has.
      wrappedCoin: {
        address: '0x2def4285787d58a2f811af24755a8150622f4361',
        name: 'Wrapped Celo',
        symbol: 'wCELO',
      },
      tokens,
      pathOf: account => [44 + HARDENED, 52752 + HARDENED, HARDENED, 0, account],
    },
    {
      contracts: [
        place(
          registry,
          compiled.Registry,
          ['address', 'address', 'address'],
          [accounts, lockedGold, election],
        ),
        place(accounts, compiled.Accounts),
        place(lockedGold, compiled.LockedGold, ['address', 'address'], [accounts, election]),
        place(
          election,
          compiled.Election,
          ['address', 'address[]', 'uint256[]'],
          [
            lockedGold,
            groups.map(one => one.address),
            groups.map(one => parseEther(String(one.votes))),
          ],
        ),
      ],
      adapt: machine => withTokenFees(machine, feeCurrencies),
    },
  )
}

import type { CryptoCurrency } from '../currency.ts'
import { defineCoin, defineTestNetwork, explorer, unit } from './define-coin.ts'

const solana = defineCoin({
  id: 'solana',
  name: 'Solana',
  ticker: 'SOL',
  magnitude: 9,
  coinType: 501,
  color: '#9945ff',
  explorer: explorer('explorer.solana.com'),
})

const cardano = defineCoin({
  id: 'cardano',
  name: 'Cardano',
  ticker: 'ADA',
  units: [unit('ADA', 6, 'ada')],
  coinType: 1815,
  color: '#0033ad',
  managerAppName: 'Cardano ADA',
  explorer: {
    ...explorer('cardanoscan.io', 'transaction/$hash'),
    stakePool: 'https://cardanoscan.io/pool/$poolId',
  },
})

const polkadot = defineCoin({
  id: 'polkadot',
  name: 'Polkadot',
  ticker: 'DOT',
  magnitude: 10,
  coinType: 354,
  color: '#e6007a',
  explorer: subscan('polkadot'),
})

const aptos = defineCoin({
  id: 'aptos',
  name: 'Aptos',
  ticker: 'APT',
  magnitude: 8,
  coinType: 637,
  color: '#231f20',
  explorer: aptosExplorer('mainnet'),
})

const canton = defineCoin({
  id: 'canton_network',
  name: 'Canton',
  ticker: 'CC',
  family: 'canton',
  magnitude: 38,
  coinType: 6767,
  color: '#f3ff97',
})

const concordium = defineCoin({
  id: 'concordium',
  name: 'Concordium',
  ticker: 'CCD',
  units: [unit('CCD', 6, 'ccd')],
  coinType: 919,
  color: '#0a2a3b',
  explorer: explorer('ccdexplorer.io/mainnet', 'transaction/$hash', 'account/$address'),
})

const aleo = defineCoin({
  id: 'aleo',
  name: 'Aleo',
  ticker: 'ALEO',
  magnitude: 6,
  coinType: 683,
  color: '#00c48c',
  explorer: explorer('explorer.provable.com', 'transaction/$hash'),
})

export const otherCurrencies: CryptoCurrency[] = [
  solana,
  defineCoin({
    id: 'ripple',
    name: 'XRP',
    ticker: 'XRP',
    family: 'xrp',
    magnitude: 6,
    coinType: 144,
    color: '#333333',
    explorer: explorer('livenet.xrpl.org', 'transactions/$hash', 'accounts/$address'),
  }),
  cardano,
  defineCoin({
    id: 'tron',
    name: 'Tron',
    ticker: 'TRX',
    magnitude: 6,
    coinType: 195,
    color: '#d9012c',
    explorer: {
      ...explorer('tronscan.org/#', 'transaction/$hash'),
      token: 'https://tronscan.org/#/token20/$contractAddress',
    },
  }),
  polkadot,
  defineCoin({
    id: 'assethub_polkadot',
    name: 'Polkadot Asset Hub',
    ticker: 'DOT',
    family: 'polkadot',
    magnitude: 10,
    coinType: polkadot.coinType,
    color: polkadot.color,
    managerAppName: polkadot.managerAppName,
    explorer: subscan('assethub-polkadot'),
  }),
  defineCoin({
    id: 'stellar',
    name: 'Stellar',
    ticker: 'XLM',
    magnitude: 7,
    coinType: 148,
    color: '#000000',
    explorer: explorer('stellar.expert/explorer/public', 'tx/$hash', 'account/$address'),
  }),
  defineCoin({
    id: 'sui',
    name: 'Sui',
    ticker: 'SUI',
    magnitude: 9,
    coinType: 784,
    color: '#4da2ff',
    explorer: explorer('suiscan.xyz/mainnet', 'tx/$hash', 'account/$address'),
  }),
  defineCoin({
    id: 'hedera',
    name: 'Hedera',
    ticker: 'HBAR',
    magnitude: 8,
    coinType: 3030,
    color: '#222222',
    explorer: explorer('hashscan.io/mainnet', 'transaction/$hash', 'account/$address'),
  }),
  defineCoin({
    id: 'ton',
    name: 'TON',
    ticker: 'TON',
    magnitude: 9,
    coinType: 607,
    color: '#0098ea',
    explorer: explorer('tonscan.org'),
  }),
  defineCoin({
    id: 'near',
    name: 'NEAR',
    ticker: 'NEAR',
    magnitude: 24,
    coinType: 397,
    color: '#00c08b',
    explorer: explorer('nearblocks.io', 'txns/$hash'),
  }),
  aptos,
  defineCoin({
    id: 'internet_computer',
    name: 'Internet Computer',
    ticker: 'ICP',
    magnitude: 8,
    coinType: 223,
    color: '#3b00b9',
    explorer: explorer('dashboard.internetcomputer.org', 'transaction/$hash', 'account/$address'),
  }),
  defineCoin({
    id: 'algorand',
    name: 'Algorand',
    ticker: 'ALGO',
    magnitude: 6,
    coinType: 283,
    color: '#000000',
    explorer: explorer('allo.info', 'tx/$hash', 'account/$address'),
  }),
  defineCoin({
    id: 'filecoin',
    name: 'Filecoin',
    ticker: 'FIL',
    magnitude: 18,
    coinType: 461,
    color: '#0090ff',
    explorer: explorer('filfox.info/en', 'message/$hash'),
  }),
  defineCoin({
    id: 'vechain',
    name: 'VeChain',
    ticker: 'VET',
    magnitude: 18,
    coinType: 818,
    color: '#82be00',
    managerAppName: 'Vechain',
    explorer: explorer('explore.vechain.org', 'transactions/$hash', 'accounts/$address'),
  }),
  defineCoin({
    id: 'tezos',
    name: 'Tezos',
    ticker: 'XTZ',
    magnitude: 6,
    coinType: 1729,
    color: '#007bff',
    managerAppName: 'Tezos Wallet',
    explorer: explorer('tzkt.io', '$hash', '$address'),
  }),
  defineCoin({
    id: 'stacks',
    name: 'Stacks',
    ticker: 'STX',
    magnitude: 6,
    coinType: 5757,
    color: '#fc6432',
    explorer: explorer(
      'explorer.hiro.so',
      'txid/$hash?chain=mainnet',
      'address/$address?chain=mainnet',
    ),
  }),
  defineCoin({
    id: 'kaspa',
    name: 'Kaspa',
    ticker: 'KAS',
    magnitude: 8,
    coinType: 111111,
    color: '#70c7ba',
    explorer: explorer('explorer.kaspa.org', 'txs/$hash', 'addresses/$address'),
  }),
  defineCoin({
    id: 'multiversx',
    name: 'MultiversX',
    ticker: 'EGLD',
    magnitude: 18,
    coinType: 508,
    color: '#23f7dd',
    explorer: {
      ...explorer('explorer.multiversx.com', 'transactions/$hash', 'accounts/$address'),
      stakePool: 'https://explorer.multiversx.com/providers/$poolId',
    },
  }),
  canton,
  aleo,
  concordium,
  defineCoin({
    id: 'casper',
    name: 'Casper',
    ticker: 'CSPR',
    magnitude: 9,
    coinType: 506,
    color: '#ff0011',
    explorer: explorer('cspr.live', 'transaction/$hash', 'account/$address'),
  }),
  defineCoin({
    id: 'mina',
    name: 'Mina',
    ticker: 'MINA',
    magnitude: 9,
    coinType: 12586,
    color: '#e39844',
    explorer: explorer('minascan.io/mainnet', 'tx/$hash', 'account/$address'),
  }),
  defineCoin({
    id: 'icon',
    name: 'ICON',
    ticker: 'ICX',
    magnitude: 18,
    coinType: 74,
    color: '#00a3b4',
    explorer: explorer('tracker.icon.community', 'transaction/$hash'),
  }),
  defineCoin({
    id: 'hypercore',
    name: 'HyperCore',
    ticker: 'HYPE',
    magnitude: 8,
    coinType: 60,
    color: '#97fce4',
    managerAppName: 'Hyperliquid',
    explorer: explorer('app.hyperliquid.xyz/explorer'),
  }),

  defineTestNetwork(solana, {
    id: 'solana_testnet',
    name: 'Solana Testnet',
    explorerViews: [solanaExplorer('testnet')],
  }),
  defineTestNetwork(solana, {
    id: 'solana_devnet',
    name: 'Solana Devnet',
    explorerViews: [solanaExplorer('devnet')],
  }),
  defineTestNetwork(cardano, { id: 'cardano_testnet', name: 'Cardano Testnet' }),
  defineTestNetwork(polkadot, {
    id: 'westend',
    name: 'Westend',
    ticker: 'WND',
    units: [unit('WND', 12)],
    explorerViews: [subscan('assethub-westend')],
  }),
  defineTestNetwork(aptos, {
    id: 'aptos_testnet',
    name: 'Aptos Testnet',
    explorerViews: [aptosExplorer('testnet')],
  }),
  defineTestNetwork(canton, { id: 'canton_network_testnet', name: 'Canton Testnet' }),
  defineTestNetwork(canton, { id: 'canton_network_devnet', name: 'Canton Devnet' }),
  defineTestNetwork(aleo, {
    id: 'aleo_testnet',
    name: 'Aleo Testnet',
    explorerViews: [explorer('testnet.explorer.provable.com', 'transaction/$hash')],
  }),
  defineTestNetwork(concordium, {
    id: 'concordium_testnet',
    name: 'Concordium Testnet',
    explorerViews: [explorer('ccdexplorer.io/testnet', 'transaction/$hash', 'account/$address')],
  }),
]

function solanaExplorer(cluster: string) {
  const query = `?cluster=${cluster}`
  return explorer('explorer.solana.com', `tx/$hash${query}`, `address/$address${query}`)
}

function subscan(chain: string) {
  return explorer(`${chain}.subscan.io`, 'extrinsic/$hash', 'account/$address')
}

function aptosExplorer(network: string) {
  const query = `?network=${network}`
  return explorer('explorer.aptoslabs.com', `txn/$hash${query}`, `account/$address${query}`)
}

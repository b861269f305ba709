import type { TokenCurrency } from '#core/currencies/currency.ts'
import { makeToken } from '../make-token.ts'

type TokenMarket = { token: TokenCurrency; price: number; supply: number; isStock?: true }

const erc20 = (
  slug: string,
  name: string,
  ticker: string,
  magnitude: number,
  contractAddress: string,
  price: number,
  supply: number,
): TokenMarket => ({
  token: makeToken(`ethereum/erc20/${slug}`, [name, ticker, magnitude], contractAddress),
  price,
  supply,
})

/** Well-known tokens at their real addresses. Other chains' tokens come with their families. */
export const tokenMarkets: TokenMarket[] = [
  erc20(
    'usd_tether__erc20_',
    'Tether USD',
    'USDT',
    6,
    '0xdAC17F958D2ee523a2206206994597C13D831ec7',
    1,
    83e9,
  ),
  erc20('usd__coin', 'USD Coin', 'USDC', 6, '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48', 1, 34e9),
  erc20(
    'dai_stablecoin_v2_0',
    'Dai Stablecoin',
    'DAI',
    18,
    '0x6B175474E89094C44Da98b954EedeAC495271d0F',
    1,
    5.3e9,
  ),
  erc20('steth', 'stETH', 'stETH', 18, '0xae7ab96520DE3A18E5e111B5EaAb095312D7fE84', 3095, 9.7e6),
  erc20(
    'wrapped_bitcoin',
    'Wrapped Bitcoin',
    'WBTC',
    8,
    '0x2260FAC5E5542a773Aa44fBCfeDf7C193bc2C599',
    63950,
    154_000,
  ),
  erc20(
    'wrapped_ether',
    'Wrapped Ether',
    'WETH',
    18,
    '0xC02aaA39b223FE8D0A0e5C4F27eAD9083C756Cc2',
    3100,
    3e6,
  ),
  erc20(
    'chainlink',
    'Chainlink',
    'LINK',
    18,
    '0x514910771AF9Ca656af840dff83E8264EcF986CA',
    13.4,
    608e6,
  ),
  erc20(
    'shiba_inu',
    'Shiba Inu',
    'SHIB',
    18,
    '0x95aD61b0a150d79219dCF64E1E6Cc01f0B64C4cE',
    0.0000172,
    589e12,
  ),
  erc20('uniswap', 'Uniswap', 'UNI', 18, '0x1f9840a85d5aF5bf1D1762F925BDADdC4201F984', 7.6, 600e6),
  erc20(
    'pepe',
    'Pepe',
    'PEPE',
    18,
    '0x6982508145454Ce325dDbE47a25d4ec3d2311933',
    0.0000098,
    420e12,
  ),
  erc20('aave', 'Aave', 'AAVE', 18, '0x7Fc66500c84A76Ad7e9c93437bFc5Ac33E2DDaE9', 96, 14.9e6),
  erc20('maker', 'Maker', 'MKR', 18, '0x9f8F72aA9304c8B593d555F12eF6589cC3A579A2', 2450, 930_000),
  erc20(
    'lido_dao',
    'Lido DAO',
    'LDO',
    18,
    '0x5A98FcBEA516Cf06857215779Fd812CA3beF1B32',
    1.1,
    890e6,
  ),
  erc20(
    'graph_token',
    'The Graph',
    'GRT',
    18,
    '0xc944E90C64B2c07662A292be6244BDf05Cda44a7',
    0.17,
    9.5e9,
  ),
  erc20(
    'curve_dao_token',
    'Curve DAO',
    'CRV',
    18,
    '0xD533a949740bb3306d119CC777fa900bA034cd52',
    0.29,
    1.2e9,
  ),
  erc20(
    'compound',
    'Compound',
    'COMP',
    18,
    '0xc00e94Cb662C3520282E6f5717214004A7f26888',
    47,
    8.1e6,
  ),
  erc20(
    'synthetix',
    'Synthetix',
    'SNX',
    18,
    '0xC011a73ee8576Fb46F5E1c5751cA3B9Fe0af2a6F',
    1.5,
    328e6,
  ),
  erc20(
    'ethereum_name_service',
    'Ethereum Name Service',
    'ENS',
    18,
    '0xC18360217D8F7Ab5e7c516566761Ea12Ce7F9D72',
    21,
    33e6,
  ),
  erc20('1inch', '1inch', '1INCH', 18, '0x111111111117dC0aa78b770fA6A738034120C302', 0.27, 1.26e9),
  erc20(
    'basic_attention_token',
    'Basic Attention Token',
    'BAT',
    18,
    '0x0D8775F648430679A709E98d2b0Cb6250d2887EF',
    0.18,
    1.49e9,
  ),

  stock('Apple', 'AAPL', 226, 41_000),
  stock('Microsoft', 'MSFT', 428, 18_500),
  stock('NVIDIA', 'NVDA', 121, 96_000),
  stock('Amazon', 'AMZN', 187, 32_000),
  stock('Alphabet', 'GOOGL', 165, 27_500),
  stock('Tesla', 'TSLA', 248, 64_000),
  stock('Meta', 'META', 567, 9_800),
  stock('Coca-Cola', 'KO', 71, 22_000),
]

/** A share as a token. No such contract exists: its address is made of the ticker. */
function stock(company: string, ticker: string, price: number, supply: number): TokenMarket {
  const letters = Buffer.from(ticker.padEnd(20)).toString('hex')
  const slug = `${company.toLowerCase().replace('-', '_')}_share`
  const market = erc20(slug, `${company} share`, `${ticker}x`, 18, `0x${letters}`, price, supply)
  return { ...market, isStock: true }
}

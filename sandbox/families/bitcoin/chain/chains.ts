import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getDerivationModes } from '#core/derivation/derivation-modes.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { type Chain, createChain } from './chain.ts'
import { chainCurrencyIds, getChainRules } from './chain-rules.ts'


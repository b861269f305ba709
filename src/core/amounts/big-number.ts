import { BigNumber } from 'bignumber.js'

BigNumber.config({ DECIMAL_PLACES: 40, EXPONENTIAL_AT: 1e9, STRICT: false })

export { BigNumber }

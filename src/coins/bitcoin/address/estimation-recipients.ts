/**
 * Stand in for a recipient while the user has not typed one. Those without a known owner hold the
 * same key as the Bitcoin address.
 */
const BITCOIN_ESTIMATION_RECIPIENTS: Readonly<Record<string, string>> = {
  bitcoin: 'bc1qed3mqr92zvq2s782aqkyx785u23723w02qfrgs',
  bitcoin_cash: 'bitcoincash:qr9k8vqv4gfsp2rcat5zcsmc7n328e29euxtrwv6c8',
  bitcoin_gold: 'GcPM1VSD6ZnbHLaXxN3C2AJ4VtqDBTVaYc',
  bitcoin_private: 'b1P1dGYxFrsDQL9boyZp4BtvrCzkSPmmz4k',
  bitcoin_testnet: 'tb1qed3mqr92zvq2s782aqkyx785u23723w0qxjsnr',
  dash: 'XuEGRcmA5RPtMosptJhJSvdxR4d48FGhXG',
  decred: 'DsjWL5o2hBMkbFtuwRfFH7yrX6TyAvqRTYx',
  digibyte: 'DPgX8d3uR85ajsTqm1Ne9A7mTrmfUUL1Gd',
  dogecoin: 'DPgX8d3uR85ajsTqm1Ne9A7mTrmfUUL1Gd',
  game_credits: 'GcPM1VSD6ZnbHLaXxN3C2AJ4VtqDBTVaYc',
  komodo: 'RTpcfszYiXysGseSVbNCgvHNLzVxkP1fok',
  litecoin: 'LUWPbpM43E2p7ZSh8cyTBEkvpHmr3cB8Ez',
  nix: 'GcPM1VSD6ZnbHLaXxN3C2AJ4VtqDBTVaYc',
  qtum: 'Qf9QhfPyJB47e1NGSkhZifjo5yz5M7giXB',
  zclassic: 't1cR2bhXQ62xtoWL8xrCCjD45qPESvZaHP5',
  zcoin: 'aKFtLGYtLWB9GQiM2phDMgGgC6AiUQfmiX',
  zencash: 'znjdLanjsmHguoyYmsjcaVhyhkDx3VuHhXT',
}

export function getEstimationRecipient(currencyId: string): string {
  const recipient = BITCOIN_ESTIMATION_RECIPIENTS[currencyId]
  if (!recipient) throw new Error(`No estimation recipient for ${currencyId}`)
  return recipient
}

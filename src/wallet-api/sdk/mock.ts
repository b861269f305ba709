import { deserializeWalletApiAccount } from '../server/account-codec.ts'
import type { RawWalletApiAccount, WalletApiAccount } from '../types/wallet-api-account.ts'
import type { AppTransaction } from './app-transaction.ts'

const rawAccounts: RawWalletApiAccount[] = [
  {
    id: 'mock-bitcoin',
    name: 'Bitcoin 1',
    address: 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu',
    currency: 'bitcoin',
    balance: '150000000',
    spendableBalance: '150000000',
    blockHeight: 800_000,
    lastSyncDate: '2024-01-01T00:00:00.000Z',
  },
]
const accounts = rawAccounts.map(deserializeWalletApiAccount)

const currencies = [
  {
    type: 'CryptoCurrency',
    id: 'bitcoin',
    ticker: 'BTC',
    name: 'Bitcoin',
    family: 'bitcoin',
    color: '#ffae35',
    units: [{ name: 'bitcoin', code: 'BTC', magnitude: 8 }],
  },
]

/** Stands for the wallet while an app is developed. */
export class Mock {
  connected = false

  connect(): void {
    this.connected = true
  }
  disconnect(): void {
    this.connected = false
  }

  async requestAccount(): Promise<WalletApiAccount | undefined> {
    return (await this.listAccounts())[0]
  }
  async listCurrencies() {
    this.assertConnected()
    return currencies
  }
  async listAccounts(): Promise<WalletApiAccount[]> {
    this.assertConnected()
    return accounts
  }
  async getAccount(id: string): Promise<WalletApiAccount> {
    const account = (await this.listAccounts()).find(account => account.id === id)
    if (!account) throw new Error('Account not found')
    return account
  }
  async receive(id: string): Promise<string> {
    return (await this.getAccount(id)).address
  }

  async signTransaction(_accountId: string, _transaction: AppTransaction) {
    this.assertConnected()
    return { operation: {}, signature: randomHex(109), expirationDate: null }
  }
  async signMessage(_accountId: string, _message: string): Promise<string> {
    return 'message signed!'
  }
  async broadcastSignedTransaction(_accountId: string, _signed: object): Promise<string> {
    this.assertConnected()
    return randomHex(64)
  }

  private assertConnected(): void {
    if (!this.connected) throw new Error('Taliso Kova API not connected')
  }
}

/** Of so many digits, and of no use for a secret. */
export function randomHex(length: number): string {
  const digits = Array.from({ length }, () => Math.floor(Math.random() * 16).toString(16))
  return `0x${digits.join('')}`
}

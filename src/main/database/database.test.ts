import { chmod, mkdir, mkdtemp, readdir, readFile, rm, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { Database } from './database.ts'

let directory: string
let database: Database
const appFile = () => readFile(join(directory, 'app.json'), 'utf8')
const reopen = () => new Database({ directory, passwordCost: 4 })

beforeEach(async () => {
  directory = await mkdtemp(join(tmpdir(), 'database-'))
  database = reopen()
})
afterEach(() => rm(directory, { recursive: true }))

describe('values', () => {
  it('come back from the file, whole or by path', async () => {
    const accounts = [{ data: { name: 'Zoë "€" \u2028' }, version: 3 }]
    await database.setKey('app', 'accounts', accounts)
    await database.setKey('app', 'settings.theme.name', 'dark')

    expect(JSON.parse(await appFile()).data).toEqual({
      accounts,
      settings: { theme: { name: 'dark' } },
    })
    expect(await reopen().getKey('app', 'accounts')).toEqual(accounts)
    expect(await reopen().getKey('app', 'settings.theme')).toEqual({ name: 'dark' })
    const several = await reopen().getJsonOf('app', ['market', 'accounts', 'settings'])
    expect(JSON.parse(String(several))).toEqual({ accounts, settings: { theme: { name: 'dark' } } })
    expect(await reopen().getKey('app', 'settings.language', 'en')).toBe('en')
  })

  it('survive changes at the same time', async () => {
    const names = Array.from({ length: 50 }, (_, index) => `key${index}`)
    await Promise.all(
      names.map((name, index) =>
        index % 9 === 0
          ? database.cleanCache().then(() => database.setKey('app', `settings.${name}`, index))
          : database.setKey('app', `settings.${name}`, index),
      ),
    )
    const settings = await reopen().getKey('app', 'settings')
    expect(settings).toEqual(Object.fromEntries(names.map((name, index) => [name, index])))
  })

  it('keep their file when one change of several is refused', async () => {
    const [unlisted, outside, polluting, accepted] = await Promise.allSettled([
      database.setKey('app', 'secrets.list', 1),
      database.setKey('../app', 'settings', 1),
      database.setKey('app', 'settings.__proto__.admin', 1),
      database.setKey('app', 'wallet', 1),
    ])
    expect(String(Object(unlisted).reason)).toMatch(
      /secrets\.list.*"secrets".*APP_NAMESPACE_ALLOWED_KEY_PATHS/,
    )
    expect(outside).toMatchObject({ reason: { name: 'DBInvalidKeyPath' } })
    expect(polluting).toMatchObject({ reason: { name: 'DBInvalidKeyPath' } })
    expect(accepted.status).toBe('fulfilled')
    expect(await reopen().getKey('app', 'wallet')).toBe(1)
  })
})

it('nobody else looks into the folder, also where an earlier version let them', async () => {
  await chmod(directory, 0o755)
  await database.setKey('app', 'settings', {})
  expect((await stat(directory)).mode & 0o777).toBe(0o700)
})

describe('the password', () => {
  it('hides accounts and key ring until it is given', async () => {
    await database.setKey('app', 'accounts', ['savings'])
    // No cipher text has a space, and so never the secret by chance.
    await database.setKey('app', 'trustchain', { privateKey: 'f00d cafe' })
    await database.setEncryptionKey('first')
    await database.setKey('app', 'accounts.1', 'sealed: holidays')
    await database.setEncryptionKey('second', 'first')
    expect(await appFile()).not.toMatch(/savings|f00d cafe/)

    const locked = reopen()
    expect(await locked.hasBeenDecrypted()).toBe(false)
    expect(typeof (await locked.getKey('app', 'accounts', []))).toBe('string')
    await expect(locked.setKey('app', 'accounts', [])).rejects.toMatchObject({ name: 'DBLocked' })
    await locked.setKey('app', 'settings', { theme: 'dark' })
    expect(await locked.isEncryptionKeyCorrect('first')).toBe(false)
    for (const attempt of [
      locked.setEncryptionKey('first'),
      locked.setEncryptionKey('third', 'first'),
      locked.removeEncryptionKey('first'),
    ]) {
      await expect(attempt).rejects.toMatchObject({ name: 'DBWrongPassword' })
    }

    const cipherText = await locked.getKey('app', 'accounts')
    await locked.setEncryptionKey('second')
    await expect(locked.setKey('app', 'accounts', cipherText)).rejects.toMatchObject({
      name: 'DBLocked',
    })
    expect(await locked.getKey('app', 'accounts')).toEqual(['savings', 'sealed: holidays'])
    await locked.removeEncryptionKey('second')
    expect(await reopen().getKey('app', 'trustchain')).toEqual({ privateKey: 'f00d cafe' })
    expect(await reopen().hasEncryptionKey()).toBe(false)
  })

  it('is needed to store who is signed in to the card', async () => {
    const session = { accessToken: 'f00d cafe' }
    await database.setKey('app', 'cardSession', session)
    expect(await appFile()).not.toContain('f00d cafe')
    await database.setEncryptionKey('first')
    await database.setKey('app', 'cardSession', session)
    const next = reopen()
    await next.setEncryptionKey('first')
    expect(await next.getKey('app', 'cardSession')).toEqual(session)
    await next.removeEncryptionKey('first')
    for (const name of await readdir(directory)) {
      expect(await readFile(join(directory, name), 'utf8')).not.toContain('f00d cafe')
    }
  })

  it('hides with the next unlocking what an earlier version left in the clear', async () => {
    await database.setEncryptionKey('first')
    const { data } = JSON.parse(await appFile())
    const older = JSON.stringify({ data: { ...data, wallet: { contacts: ['Ada Smith'] } } })
    for (const name of ['app.json', 'app.json.copy']) await writeFile(join(directory, name), older)

    const later = reopen()
    await later.setEncryptionKey('first')
    expect(await later.getKey('app', 'wallet')).toEqual({ contacts: ['Ada Smith'] })
    for (const name of await readdir(directory)) {
      expect(await readFile(join(directory, name), 'utf8')).not.toContain('Ada Smith')
    }
  })

  it.each([
    ['changed', 'second'],
    ['removed', undefined],
  ])('may have been %s by an earlier version, which encrypts less', async (_, next) => {
    await database.setKey('app', 'accounts', ['savings'])
    await database.setKey('app', 'discover', { recent: [] })
    await database.setEncryptionKey('first')
    const { discover } = JSON.parse(await appFile()).data
    if (next) await database.setEncryptionKey(next, 'first')
    else await database.removeEncryptionKey('first')
    const { data } = JSON.parse(await appFile())
    const older = JSON.stringify({ data: { ...data, discover } })
    await writeFile(join(directory, 'app.json'), older)

    const later = reopen()
    expect(await later.hasBeenDecrypted()).toBe(!next)
    if (next) await later.setEncryptionKey(next)
    expect(await later.getKey('app', 'accounts')).toEqual(['savings'])
    expect(await later.getKey('app', 'discover', 'none')).toBe('none')
  })

  it.each([
    ['that a parser reads', (text: string) => text.replace('address 1', 'address 7')],
    ['that no parser reads', (text: string) => text.replace('["address 1"]', '["address 1"')],
  ])('holds for a damaged file %s, and for the next password', async (_, damage) => {
    const readAll = async () => {
      const names = await readdir(directory)
      return (await Promise.all(names.map(name => readFile(join(directory, name), 'utf8')))).join()
    }
    await database.setKey('app', 'accounts', ['address 1'])
    await database.setKey('app', 'settings', {})
    await writeFile(join(directory, 'app.json'), damage(await appFile()))
    const next = reopen()
    await next.getKey('app', 'accounts')
    const [{ keptAs = '' } = {}] = next.damagedFiles
    const damaged = await readFile(keptAs)

    await next.setEncryptionKey('first')
    expect(await readAll()).not.toContain('address')
    // One that an earlier version has left.
    await writeFile(keptAs, damaged)
    await reopen().setEncryptionKey('first')
    expect(await readAll()).not.toContain('address')

    await next.setEncryptionKey('second', 'first')
    await next.removeEncryptionKey('second')
    expect(await readFile(keptAs, 'utf8')).toContain('address')
  })

  it('hides what tells of the accounts: apps with their ids, and prices of their coins', async () => {
    await database.setKey('app', 'discover', { currentAccountHist: { app: 'alias' } })
    await database.setKey('app', 'refusedAddresses', { accountAliases: ['alias'] })
    await database.setKey('app', 'countervalues', { 'USD zcash': { latest: 7 } })
    await database.setEncryptionKey('first')
    expect(await appFile()).not.toMatch(/alias|zcash/)
  })

  it('holds for a wallet without accounts too', async () => {
    await database.setEncryptionKey('first')
    const later = reopen()
    expect(await later.hasEncryptionKey()).toBe(true)
    await later.setEncryptionKey('first')
    expect(await later.getKey('app', 'accounts', 'none')).toBe('none')
    await later.removeEncryptionKey('first')
    expect(JSON.parse(await appFile()).data).toEqual({})
  })
})

describe('a file from elsewhere', () => {
  it('is read as JSON', async () => {
    await writeFile(join(directory, 'app.json'), '{\n "data": {\n  "wallet": [1, 2]\n }\n}\n')
    expect(await database.getKey('app', 'wallet')).toEqual([1, 2])
  })

  it('is kept when it is damaged', async () => {
    await database.setKey('app', 'accounts', ['savings'])
    const damaged = (await appFile()).replace('["savings"]', '["savings"')
    await writeFile(join(directory, 'app.json'), damaged)

    const next = reopen()
    await next.setKey('app', 'accounts', [])
    const [file] = next.damagedFiles
    expect(await readFile(file?.keptAs ?? '', 'utf8')).toBe(damaged)

    await next.resetAll()
    expect(await readdir(directory)).toEqual([])
  })
})

it('goes on with the copy when the file is gone, until a reset deletes both', async () => {
  await database.setKey('app', 'accounts', ['savings'])
  await database.setKey('app', 'settings', { theme: 'dark' })
  await rm(join(directory, 'app.json'))

  const next = reopen()
  expect(await next.getKey('app', 'accounts')).toEqual(['savings'])
  expect(next.damagedFiles).toMatchObject([{ copyFrom: expect.any(String), isReadable: false }])
  const later = reopen()
  expect(await later.getKey('app', 'accounts')).toEqual(['savings'])
  expect(later.damagedFiles).toEqual([])

  // While the wallet runs: until the next file stands, the copy is all that there is.
  await rm(join(directory, 'app.json'))
  await later.setKey('app', 'settings', {})
  expect(await readdir(directory)).toContain('app.json.copy')
  await later.resetAll()
  expect(await reopen().getKey('app', 'accounts', 'none')).toBe('none')
})

describe('a file that breaks its own checksum', () => {
  const change = async () => {
    await database.setKey('app', 'wallet', 'address 1')
    await database.setKey('app', 'settings', { theme: 'dark' })
    const changed = (await appFile()).replace('address 1', 'address 7')
    await writeFile(join(directory, 'app.json'), changed)
  }

  it.each([
    ['copy', 'address 1'],
    ['file', 'address 7'],
  ] as const)(
    'gives way to the last good copy until the user chooses: the %s',
    async (choice, address) => {
      await change()
      const next = reopen()
      expect(await next.getKey('app', 'wallet')).toBe('address 1')
      const [file] = next.damagedFiles
      expect(file).toMatchObject({ isReadable: true, copyFrom: expect.any(String) })

      await next.settleDamagedFile(file?.keptAs ?? '', choice)
      expect(await next.getKey('app', 'wallet')).toBe(address)
      const last = reopen()
      expect(await last.getKey('app', 'wallet')).toBe(address)
      expect([next.damagedFiles, last.damagedFiles]).toEqual([[], []])
      expect((await readdir(directory)).join()).not.toContain('damaged')
    },
  )

  it('is used when there is nothing else, and reported', async () => {
    await change()
    await rm(join(directory, 'app.json.copy'))
    const next = reopen()
    expect(await next.getKey('app', 'wallet')).toBe('address 7')
    expect(next.damagedFiles).toMatchObject([{ isReadable: true }])
  })

  it('leaves no copy from before the password', async () => {
    await database.setKey('app', 'accounts', ['savings'])
    await database.setKey('app', 'settings', {})
    await database.setEncryptionKey('first')
    await database.setKey('app', 'settings', { theme: 'dark' })
    const names = await readdir(directory)
    expect(names).toContain('app.json.copy')
    for (const name of names) {
      expect(await readFile(join(directory, name), 'utf8')).not.toContain('savings')
    }
  })
})

it('writes nothing when nothing has changed, with a password or without', async () => {
  const change = async (theme: string) => {
    await database.setKey('app', 'wallet', { names: ['a'] })
    await database.setKey('app', 'settings.theme', theme)
    return (await stat(join(directory, 'app.json'))).ino
  }
  const first = await change('dark')
  expect(await change('dark')).toBe(first)
  await database.setEncryptionKey('first')
  const sealed = await change('dark')
  expect(await change('dark')).toBe(sealed)
  expect(await change('light')).not.toBe(sealed)
})

it('keeps what a full disk refuses, and writes it once there is room', async () => {
  const onStored = vi.fn()
  database = new Database({ directory, onStored })
  const obstacle = join(directory, 'app.json.tmp')
  await database.setKey('app', 'wallet', 1)
  await mkdir(obstacle)
  await expect(database.setKey('app', 'wallet', 2)).rejects.toMatchObject({
    name: 'DBNotStoredYet',
  })
  expect(await database.storeRest()).toBe(false)
  await database.reload()
  expect(await database.getKey('app', 'wallet')).toBe(2)

  await rm(obstacle, { recursive: true })
  expect(await database.storeRest()).toBe(true)
  expect(await reopen().getKey('app', 'wallet')).toBe(2)
  expect(onStored.mock.calls).toEqual([[false], [false], [true]])
})

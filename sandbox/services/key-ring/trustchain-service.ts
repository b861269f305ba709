import { z } from 'zod'
import { ServicePath } from '#packages/wallet-sync/key-ring-sdk/auth/service-format.ts'
import { PairingPath } from '#packages/wallet-sync/key-ring-sdk/pairing/pairing-format.ts'
import { failure, jsonService, type SandboxService } from '../../service.ts'
import type { KeyRings } from './key-rings.ts'
import { bearerOf, type Logins } from './logins.ts'
import { createPairingRelay } from './pairing-relay.ts'

const newStream = z.object({ stream: z.string() })
const newBlocks = z.object({ path: z.string(), blocks: z.array(z.string()) })

/** Keeps the signed blocks of all key rings, and brings together those who pair. */
export function createTrustchainService(keyRings: KeyRings, logins: Logins): SandboxService {
  const keyRing = `${ServicePath.trustchain}/:rootId`
  const enter = (rootId: string | undefined, request: Request) => {
    logins.enter(bearerOf(request), rootId ?? '')
    return rootId ?? ''
  }
  const service = jsonService('trustchain', {
    [ServicePath.challenge]: () => logins.challenge(),
    [`POST ${ServicePath.authenticate}`]: (_, body) => logins.authenticate(body),
    [ServicePath.refresh]: (_, __, request) => logins.refresh(request),
    [ServicePath.trustchains]: (_, __, request) => logins.listKeyRings(request),

    [`POST ${ServicePath.seed}`]: (_, body, request) => {
      keyRings.create(read(newStream, body).stream, logins.readToken(request).publicKey)
      return {}
    },
    [`POST ${keyRing}/derivation`]: ({ rootId }, body, request) => {
      keyRings.openStream(enter(rootId, request), read(newStream, body).stream)
      return {}
    },
    [`PUT ${keyRing}/commands`]: ({ rootId }, body, request) => {
      const { path, blocks } = read(newBlocks, body)
      keyRings.addBlocks(enter(rootId, request), path, blocks.join(''))
      return {}
    },
    [`GET ${keyRing}`]: ({ rootId }, _, request) => {
      const { streams } = keyRings.find(enter(rootId, request))
      return Object.fromEntries([...streams].map(([path, { encoded }]) => [path, encoded]))
    },
    [`DELETE ${keyRing}`]: ({ rootId }, _, request) => {
      keyRings.delete(enter(rootId, request))
      return {}
    },
  })

  const meet = createPairingRelay()
  return {
    ...service,
    connect: (socket, path) =>
      path.startsWith(`${PairingPath}/`) ? meet(socket, path) : socket.close(),
  }
}

function read<Value>(schema: z.ZodType<Value>, body: unknown): Value {
  const parsed = schema.safeParse(body)
  if (!parsed.success) throw failure(400, parsed.error.message)
  return parsed.data
}

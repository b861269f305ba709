/**
 * UNVERIFIED. The trustchain service's HTTP interface as far as no description of it is at hand.
 * Bodies and answers are JSON. `Authorization: Bearer <accessToken>` goes with all but the first two.
 *
 * | request                             | body                                  | answer                        |
 * |-------------------------------------|---------------------------------------|-------------------------------|
 * | GET /v1/challenge                   |                                       | { json: { host }, tlv }       |
 * | POST /v1/authenticate               | challenge response                    | JWT                           |
 * | GET /v1/refresh                     |                                       | JWT                           |
 * | GET /v1/trustchains                 |                                       | { [rootId]: { [path]: {} } }  |
 * | GET /v1/trustchain/<rootId>         |                                       | { [path]: hex of the stream } |
 * | POST /v1/seed                       | { stream: hex of the root stream }    |                               |
 * | POST /v1/trustchain/<rootId>/derivation | { stream: hex of the new stream } |                               |
 * | PUT /v1/trustchain/<rootId>/commands | { path, blocks: [hex of one block] } |                               |
 * | DELETE /v1/trustchain/<rootId>      |                                       |                               |
 * | POST /v1/oidc/challenge             | challenge response                    | { code }                      |
 * | POST /v1/oidc/code                  | { code, client_id, redirect_uri, code_verifier } | { grant }          |
 * | POST /v1/oidc/token                 | { grant, client_id }                  | { token }                     |
 *
 * - `tlv` is the hexadecimal text of a login challenge (`key-ring-protocol/wire-format.ts`) for the
 *   host that stands in the service's base URL. Its bytes are used once and soon forgotten.
 * - A challenge response is { challenge: json, signature: { credential: { version: 0, curveId: 33,
 *   signAlgorithm: 1, publicKey }, signature, attestation } }, all bytes in hexadecimal. A member's
 *   attestation is 0x02, the length of the root id and the root id as text; any other attestation
 *   is that of a device, which reaches every key ring whose root block carries its key as issuer.
 * - A JWT is { accessToken, permissions: { [rootId]: { [path]: {} } } }. A member gets the path of
 *   the newest stream of each application of which it is a member, a device all paths, "m/" too.
 * - Paths are texts such as "m/0'/16'/0'"; the root stream's is "m/".
 * - The service takes only a block whose parent is the last block that it has of the stream.
 *
 * Refusals have a 4xx status and { message }. The wallet looks for these words in it:
 */
export const ServiceMessage = {
  /** With "/refresh" in the same message when a refresh helps. */
  expired: 'JWT is expired',
  refreshable: '/refresh',
  noPermission: 'JWT contains no permission',
  /** The application has moved on to another stream since the token was given out. */
  outdated: 'path does not match',
  /** Answers to a login of somebody who is not in any open stream of that key ring. */
  notMember: ['Not a member of trustchain', 'You are not member'],
  noTrustchain: 'No such trustchain',
} as const

export const ServicePath = {
  challenge: '/v1/challenge',
  authenticate: '/v1/authenticate',
  refresh: '/v1/refresh',
  trustchains: '/v1/trustchains',
  trustchain: '/v1/trustchain',
  seed: '/v1/seed',
  oidcChallenge: '/v1/oidc/challenge',
  oidcCode: '/v1/oidc/code',
  oidcToken: '/v1/oidc/token',
} as const

/**
 * UNVERIFIED. The cloud-sync service's HTTP interface: no description of it is at hand. It keeps
 * one payload with its version for each key ring and slug ("kova" is the wallet's), and cannot read
 * it. Each request carries `Authorization: Bearer <accessToken>` with the token that the trustchain
 * service gave a member, and the query parameters `id` (root id) and `path` (application path).
 *
 *     GET    /v1/data/<slug>?version=<known version, 0 for none>
 *            { status: 'no-data' } | { status: 'up-to-date' }
 *            | { status: 'out-of-sync', version, payload }
 *     POST   /v1/data/<slug>?version=<new version>   with { payload }
 *            { status: 'updated' } | { status: 'out-of-sync' }
 *     DELETE /v1/data/<slug>
 *     WebSocket /v1/notifications/<slug>
 *            The wallet first sends the access token as a text. The service answers with a text,
 *            the new version as JSON number, whenever a payload is stored or deleted (0).
 *
 * - "up-to-date" means the same version, whether the known one is lower or higher.
 * - "updated" only for the stored version + 1, or for any version while nothing is stored.
 * - The payload belongs to the key ring and the slug, not to the path: a new stream of the same
 *   application finds the payload of the old one, until that is deleted.
 * - A token whose stream has been closed may still fetch and delete. An upload with it is refused
 *   as "path does not match" (403). Other refusals are those of the trustchain service.
 */
export const CloudSyncPath = { data: '/v1/data', notifications: '/v1/notifications' } as const

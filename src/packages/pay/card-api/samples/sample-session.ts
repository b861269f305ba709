import type { CardTokens } from '../card-protocol.ts'

const PREFIX = 'mock-session-'

/** No issuer knows them: requests with them are answered in the page, or not at all. */
export const sampleCardTokens: CardTokens = {
  accessToken: `${PREFIX}access`,
  refreshToken: `${PREFIX}refresh`,
}

export const isSampleSession = ({ accessToken }: CardTokens): boolean =>
  accessToken.startsWith(PREFIX)

export const isOfSampleSession = (request: Request): boolean =>
  request.headers.get('authorization')?.startsWith(`Bearer ${PREFIX}`) ?? false

/** A `Response` is sent as it is, everything else as JSON. Without a value the request is passed on. */
export type Answer = (request: Request) => unknown
/** "GET /v1/user", or "* /v1/*" for every method and all paths below. */
export type Answers = [place: string, answer: Answer][]

export async function findAnswer(
  answers: Answers,
  request: Request,
): Promise<Response | undefined> {
  const { pathname } = new URL(request.url)
  const found = answers.find(([place]) => {
    const [method, path = ''] = place.split(' ')
    if (method !== '*' && method !== request.method) return false
    return path.endsWith('*') ? pathname.includes(path.slice(0, -1)) : pathname.endsWith(path)
  })
  const answer = await found?.[1](request)
  if (answer === undefined || answer instanceof Response) return answer
  return Response.json(answer)
}

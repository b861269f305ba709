const page = (title: string, body: string) =>
  new Response(
    `<!doctype html><meta charset="utf-8"><title>${title}</title><style>
      body { font: 16px/1.5 system-ui; color: #1d1d1f; background: #fff; max-width: 320px; margin: 48px auto; text-align: center }
      button { font: inherit; font-weight: 600; padding: 12px 24px; border: 0; border-radius: 99px; background: #1d1d1f; color: #fff }
    </style><h1>${title}</h1>${body}`,
    { headers: { 'Content-Type': 'text/html; charset=utf-8' } },
  )

/** Asks for no password: everybody is the same made-up user, whom the page remembers. */
export function writeSignInPage(query: Record<string, string | undefined>): Response {
  const fields = ['redirect_uri', 'state', 'code_challenge'].map(
    name => `<input type="hidden" name="${name}" value="${escapeHtml(query[name] ?? '')}">`,
  )
  return page(
    'Sandbox Card',
    `<p>The money on this card is play money.</p>
    <form action="signed-in" onsubmit="localStorage.user = 'mock'">
      ${fields.join('')}<button>Sign in</button>
    </form>
    <script>if (localStorage.user) document.forms[0].submit()</script>`,
  )
}

/** Stands for what the issuer has on pages of its own. */
export const writeHostedPage = (name: string) =>
  page('Sandbox Card', `<p>Here the issuer has its page “${escapeHtml(name)}”.</p>`)

const escapeHtml = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

import { setEnv } from '#core/env/env.ts'
import { Box } from '../layout/box.tsx'
import { Markdown, MarkdownContainer } from './markdown.tsx'
import { SafeHtmlLinks } from './safe-html-links.tsx'

setEnv('WEBSITE_URL', 'https://www.wallet.test')

const notes = `# Version 2.4

Your device now **locks itself** sooner and starts \`15 %\` faster. Read the
[**whole list** of changes](https://www.wallet.test/changes) before you update.

## What is new

- Names for your accounts
- A larger font
  1. on the lock screen
  2. in the menus

### For developers

> The older messages are still understood.

\`\`\`
GET /version
{ "os": "2.4.0" }
\`\`\`

---

##### Thanks to everyone who wrote to us
`

export const ReleaseNotes = () => (
  <MarkdownContainer maxWidth={600}>
    <Markdown>{notes}</Markdown>
  </MarkdownContainer>
)

export const Table = () => (
  <MarkdownContainer maxWidth={600}>
    <table>
      <thead>
        <tr>
          <th>Model</th>
          <th>Version</th>
        </tr>
      </thead>
      <tbody>
        {['Tavro', 'Mirel', 'Kyra'].map((model, index) => (
          <tr key={model}>
            <td>{model}</td>
            <td>
              <code>2.{index}</code>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  </MarkdownContainer>
)

const incident =
  'Sending is slow. See <a href="https://status.wallet.test/1">our status page</a> or <a href="https://wallet.example">this one</a>, whose link is not kept.'

export const IncidentText = () => (
  <Box maxWidth={400} color="neutral.c80" fontSize={3}>
    <SafeHtmlLinks html={incident} />
  </Box>
)

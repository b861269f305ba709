import { z } from 'zod'

// Zod would make its parsers from text, and tries that out as soon as a schema of an object is made. The
// page's content policy refuses it and reports each try as an error. So this comes before all schemas.
z.config({ jitless: true })

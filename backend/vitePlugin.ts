import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import type * as BackendModule from './index'
import { runnerImport, type Connect, type Plugin } from 'vite'

const folder = fileURLToPath(new URL('.', import.meta.url))

/** The dev server and the preview answer for the local back end, under "/backend". */
export function localBackend(): Plugin {
  return {
    name: 'local-backend',
    configureServer(server) {
      server.watcher.on('change', (file) => {
        if (file.startsWith(folder)) void server.restart()
      })
      return mount(server.middlewares)
    },
    configurePreviewServer: ({ middlewares }) => mount(middlewares),
  }
}

async function mount(middlewares: Connect.Server) {
  const { module } = await runnerImport<typeof BackendModule>('./backend/index.ts', {
    // It shares the app's records and enums.
    resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
  })
  const backend = module.startBackend()
  middlewares.use(
    async (incoming: IncomingMessage, outgoing: ServerResponse, next: Connect.NextFunction) => {
      if (!incoming.url?.startsWith('/backend')) {
        next()
        return
      }
      try {
        await respond(backend, incoming, outgoing)
      } catch (error) {
        // One bad request must not take the server down.
        next(error)
      }
    },
  )
}

async function respond(
  backend: (request: Request) => Promise<Response>,
  incoming: IncomingMessage,
  outgoing: ServerResponse,
) {
  const chunks: Uint8Array[] = []
  for await (const chunk of incoming) chunks.push(chunk as Uint8Array)
  const hasBody = incoming.method !== 'GET' && incoming.method !== 'HEAD'
  const response = await backend(
    new Request(`http://localhost${incoming.url}`, {
      method: incoming.method,
      headers: incoming.headers as Record<string, string>,
      body: hasBody ? Buffer.concat(chunks) : undefined,
    }),
  )
  outgoing.writeHead(response.status, Object.fromEntries(response.headers))
  outgoing.end(Buffer.from(await response.arrayBuffer()))
}

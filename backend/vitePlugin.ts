import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import type * as BackendModule from './index'
import {
  runnerImport,
  type Connect,
  type Plugin,
  type PreviewServer,
  type ViteDevServer,
} from 'vite'

const pathOf = (place: string) => fileURLToPath(new URL(place, import.meta.url))

/** Its own code, and the menus, from which it takes the rights that there are. */
const folders = ['.', '../src/pagebm/'].map(pathOf)

/** The dev server and the preview answer for the local back end, under "/backend". */
export function localBackend(): Plugin {
  return {
    name: 'local-backend',
    configureServer(server) {
      // Unit tests call the back end themselves.
      if (process.env.VITEST) return
      server.watcher.on('change', (file) => {
        if (folders.some((folder) => file.startsWith(folder))) void server.restart()
      })
      return mount(server)
    },
    configurePreviewServer: mount,
  }
}

async function mount({ middlewares, config }: ViteDevServer | PreviewServer) {
  const { module } = await runnerImport<typeof BackendModule>('./backend/index.ts', {
    // It shares the app's records, enums and menus.
    define: config.define,
    resolve: { alias: { '@': pathOf('../src') } },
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

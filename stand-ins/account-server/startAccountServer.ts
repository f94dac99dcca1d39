/*
 * Puts the account server, which works on `Request` and `Response`, behind a real HTTP port. Each
 * message is read whole, turned into a `Request`, handled, and its answer written back as bytes.
 * The port opens before the account server is made, because with port 0 the address, and with it
 * the default origin, is known only then.
 */
import { createServer, type IncomingMessage } from 'node:http';
import { type AccountServer, type AccountServerOptions, createAccountServer } from './accountServer';

export interface RunningAccountServer extends AccountServer {
  url: string;
  close(): Promise<void>;
}

interface ListenOptions extends AccountServerOptions {
  /** 0: any free one. */
  port?: number;
  host?: string;
  /** Called after each request that may have changed something. */
  onChange?: () => void;
}

const LARGEST_BODY = 32 * 1024 * 1024;

export async function startAccountServer({
  port = 0,
  host = '127.0.0.1',
  origin,
  onChange = () => {},
  ...options
}: ListenOptions = {}): Promise<RunningAccountServer> {
  let server: AccountServer | undefined;
  const http = createServer(async (incoming, outgoing) => {
    try {
      const body = await readBody(incoming);
      // `null` means too large and gives 413. An empty body is still a buffer, so it passes; 503
      // is for requests that come before the server is made.
      if (!server || !body) return void outgoing.writeHead(body ? 503 : 413).end();
      const { method = 'GET', url = '/', headers } = incoming;
      const request = new Request(new URL(url, 'http://localhost'), {
        method,
        headers: Object.entries(headers).map(([name, value]) => [name, String(value)]),
        body: body.length > 0 && method !== 'GET' ? body : undefined,
      });
      const response = await server.handle(request);
      outgoing.writeHead(response.status, Object.fromEntries(response.headers));
      outgoing.end(Buffer.from(await response.arrayBuffer()));
      // The status is not looked at, so a refused POST is reported as well.
      if (method !== 'GET' && method !== 'OPTIONS') onChange();
    } catch (error) {
      console.error(error);
      outgoing.destroy();
    }
  });
  await new Promise<void>((resolve, reject) => {
    http.once('error', reject);
    http.listen(port, host, resolve);
  });
  const address = http.address();
  const url = `http://localhost:${typeof address === 'object' && address ? address.port : port}`;
  server = createAccountServer({ ...options, origin: origin ?? url });
  return {
    ...server,
    url,
    close() {
      // Connections that are kept alive would otherwise hold up `close`.
      http.closeAllConnections();
      return new Promise((resolve) => http.close(() => resolve()));
    },
  };
}

async function readBody(incoming: IncomingMessage): Promise<Buffer<ArrayBuffer> | null> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of incoming) {
    size += chunk.length;
    // Checked while the chunks come in, so no more than the limit is ever collected; a body of
    // exactly 32 MiB passes.
    if (size > LARGEST_BODY) return null;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

import { type JsonObject, readFields } from '@/data/wire/readJson';

/** One request, read. */
export interface Call {
  request: Request;
  /** What stood in the places that the route names with ":". */
  path: Record<string, string>;
  query: URLSearchParams;
  /** Empty when the request had no JSON object. */
  body: JsonObject;
}

/** Gives what is sent as JSON, nothing for a 204, or a whole response. */
type Handler = (call: Call) => unknown;

/** By method and path, as in "DELETE /v1/auth/sessions/:id". */
export type Routes = Record<string, Handler>;

/** Thrown by a handler: the app reads `code` and shows `message`. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details: object = {},
  ) {
    super(message);
  }
}

/** The browser asks before it lets the app's page send these. */
const CORS_HEADERS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
  'Access-Control-Allow-Headers': 'Authorization, Content-Type, Idempotency-Key',
  'Access-Control-Expose-Headers': 'Retry-After',
  'Access-Control-Max-Age': '3600',
};

export function createRouter(routes: Routes): (request: Request) => Promise<Response> {
  const table = Object.entries(routes).map(([route, handler]) => {
    const [method, path] = route.split(' ');
    return { method, pattern: new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`), handler };
  });

  async function answer(request: Request): Promise<Response> {
    const { pathname, searchParams } = new URL(request.url);
    for (const { method, pattern, handler } of table) {
      const found = method === request.method && pattern.exec(pathname);
      if (!found) continue;
      const path = Object.entries(found.groups ?? {}).map(([name, part]) => [name, decode(part)]);
      return toResponse(
        await handler({
          request,
          path: Object.fromEntries(path),
          query: searchParams,
          body: await readBody(request),
        }),
      );
    }
    throw new Refusal(404, 'NOT_FOUND', 'There is nothing here');
  }

  return async (request) => {
    const response =
      request.method === 'OPTIONS'
        ? new Response(null, { status: 204 })
        : await answer(request).catch(toRefusedResponse);
    for (const [name, value] of Object.entries(CORS_HEADERS)) response.headers.set(name, value);
    return response;
  };
}

async function readBody(request: Request): Promise<JsonObject> {
  const text = await request.text();
  if (!text) return {};
  try {
    return readFields<JsonObject>(JSON.parse(text));
  } catch {
    throw new Refusal(400, 'BAD_REQUEST', 'The request is not JSON');
  }
}

function decode(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    throw new Refusal(400, 'BAD_REQUEST', 'The address cannot be read');
  }
}

function toResponse(answer: unknown): Response {
  if (answer instanceof Response) return answer;
  return answer === undefined ? new Response(null, { status: 204 }) : Response.json(answer);
}

function toRefusedResponse(error: unknown): Response {
  if (!(error instanceof Refusal)) {
    console.error(error);
    return Response.json({ code: 'INTERNAL', error: 'The server failed' }, { status: 500 });
  }
  const { status, code, message, details } = error;
  return Response.json({ code, error: message, ...details }, { status });
}

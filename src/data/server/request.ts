import { parseJson } from '@/core/parseJson';
import { getActiveLocale, tCore } from '@/core/texts';
import { readFields, readNumber, readText } from '@/data/wire/readJson';
import type { HttpTransport } from './transport';
import type { ApiConflict, ApiFailure, ApiResult, ApiServerFailure, AuthInterceptor } from './types';

export type HttpMethod = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

export interface RequestOptions {
  /** Without one the request goes unsigned, and is never repeated. */
  accessToken?: string;
  /** Any JSON value. */
  body?: unknown;
  headers?: Record<string, string>;
  timeoutMs?: number;
}

/** The type of the answer is what the caller expects of the server; nothing checks it here. */
export type ServerRequest = <Data>(
  method: HttpMethod,
  path: string,
  options?: RequestOptions,
) => Promise<ApiResult<Data>>;

export const REFRESH_PATH = '/v1/auth/token/refresh';
export const LOGOUT_PATH = '/v1/auth/logout';

const DEFAULT_TIMEOUT_MS = 15_000;

/**
 * Every request to the account server:
 *
 * 1. A token that is about to expire is renewed first. The time-out starts after that.
 * 2. After a 401 the token is renewed and the request repeated, once.
 * 3. Whatever happens is an `ApiResult`; a request never throws, and nothing else is repeated.
 */
export function createServerRequest(
  client: Readonly<{ baseUrl: string; fetchImpl: HttpTransport; authInterceptor: AuthInterceptor | null }>,
): ServerRequest {
  return async (method, path, options = {}) => {
    const isRenewable = options.accessToken && path !== REFRESH_PATH && path !== LOGOUT_PATH;
    const hooks = isRenewable ? client.authInterceptor : null;
    const accessToken = (hooks && (await renewedInTime(hooks, options.accessToken))) || options.accessToken;
    const send = (token: string | undefined) =>
      exchange(client.fetchImpl, `${client.baseUrl}${path}`, method, { ...options, accessToken: token });
    try {
      const answer = await send(accessToken);
      if (!hooks || answer.status !== 401) return readAnswer(path, answer);
      const newToken = await hooks.refreshAccessToken(accessToken);
      const isNew = newToken && newToken !== accessToken;
      return readAnswer(path, isNew ? await send(newToken) : answer);
    } catch (error) {
      return networkFailure(error instanceof Error ? error.message : '');
    }
  };
}

/** Without a new token the old one may still serve. */
async function renewedInTime(hooks: AuthInterceptor, accessToken?: string): Promise<string | null> {
  try {
    return hooks.isAccessTokenExpiringSoon(accessToken) ? await hooks.refreshAccessToken() : null;
  } catch {
    return null;
  }
}

interface Answer {
  status: number;
  isSuccess: boolean;
  contentType: string;
  retryAfter: string | null;
  text: string;
}

async function exchange(
  fetchImpl: HttpTransport,
  url: string,
  method: HttpMethod,
  { accessToken, body, headers, timeoutMs = DEFAULT_TIMEOUT_MS }: RequestOptions,
): Promise<Answer> {
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(new Error()), timeoutMs);
  try {
    const allHeaders = new Headers({
      Accept: 'application/json',
      'Accept-Language': getActiveLocale(),
    });
    for (const [name, value] of Object.entries(headers ?? {})) allHeaders.set(name, value);
    if (accessToken) allHeaders.set('Authorization', `Bearer ${accessToken}`);
    if (body !== undefined) allHeaders.set('Content-Type', 'application/json');

    const response = await fetchImpl(url, {
      method,
      headers: allHeaders,
      body: body === undefined ? undefined : JSON.stringify(body),
      signal: controller.signal,
    });
    return {
      status: response.status,
      isSuccess: response.ok,
      contentType: response.headers.get('Content-Type')?.toLowerCase() ?? '',
      retryAfter: response.headers.get('Retry-After'),
      text: await response.text(),
    };
  } finally {
    clearTimeout(timer);
  }
}

function readAnswer<Data>(path: string, answer: Answer): ApiResult<Data> {
  const { status } = answer;
  const body = parseJson<Data>(answer.text);
  if (!answer.isSuccess) return serverFailure(answer, body);
  if (body !== null) return { ok: true, status, data: body };
  if (status !== 204 && carriesJson(path, answer)) {
    return networkFailure(tCore('api.interruptedResponse', { ns: 'platform' }));
  }
  // An answer without content has no fields, and callers take each field as one that may be missing.
  return { ok: true, status, data: {} as Data };
}

function serverFailure(answer: Answer, body: unknown): ApiServerFailure {
  const { status } = answer;
  const fields = readFields<Record<string, unknown>>(body);
  const conflict = status === 409 ? readConflict(fields) : undefined;
  if (conflict) {
    const message = readText(fields.error, tCore('api.versionConflict', { ns: 'platform' }));
    return {
      ok: false,
      kind: 'server',
      status,
      code: readText(fields.code, 'SYNC_CONFLICT'),
      message,
      conflict,
    };
  }
  return {
    ok: false,
    kind: 'server',
    status,
    code: readText(fields.code, `HTTP_${status}`),
    message: readText(fields.error, tCore('api.serverError', { ns: 'platform', status })),
    retryAfterSeconds:
      typeof fields.retryAfterSeconds === 'number'
        ? fields.retryAfterSeconds
        : Number(answer.retryAfter) || undefined,
  };
}

function readConflict(fields: Record<string, unknown>): ApiConflict | undefined {
  const { serverVersion, syncScopeId, state, serverTimeEpochMs } = fields;
  if (typeof serverVersion !== 'number' && typeof syncScopeId !== 'string') return undefined;
  return {
    serverVersion: typeof serverVersion === 'number' ? serverVersion : 0,
    syncScopeId: typeof syncScopeId === 'string' ? syncScopeId : undefined,
    state,
    serverTimeEpochMs: readNumber(serverTimeEpochMs, 0),
  };
}

/** An answer of these kinds without a body was cut off on its way. */
function carriesJson(path: string, { contentType }: Answer): boolean {
  return (
    contentType.includes('application/json') ||
    path.startsWith('/v1/') ||
    path === '/health' ||
    path.endsWith('.json')
  );
}

function networkFailure(message: string): ApiFailure {
  return {
    ok: false,
    kind: 'network',
    message: message || tCore('api.noConnection', { ns: 'platform' }),
  };
}

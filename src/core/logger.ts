const EMAIL = /([A-Za-z0-9._%+-])[A-Za-z0-9._%+-]*@([A-Za-z0-9.-]+\.[A-Za-z]{2,})/g;
const BEARER_TOKEN = /Bearer\s+[A-Za-z0-9._-]+/gi;

/**
 * A secret's name, ":" or "=", and its value. A quoted value ends at the quote that opened it, which stays;
 * an escaped quote belongs to the value, and without a closing quote all of the rest does. An unquoted value
 * ends at the next quote, comma, brace or blank.
 */
const SECRET_FIELD =
  /(accessToken|refreshToken|authorizationCode|codeVerifier|password|secret)["']?\s*[:=]\s*(?:"(?:\\[\s\S]|[^"\\])+|'(?:\\[\s\S]|[^'\\])+|[^"',}\s]+)/gi;

/** Masks e-mail addresses, bearer tokens and secrets in a text that leaves the app or reaches its console. */
export function redactPii(text: string): string {
  return text
    .replace(EMAIL, '$1***@$2')
    .replace(BEARER_TOKEN, 'Bearer [REDACTED]')
    .replace(SECRET_FIELD, '$1=[REDACTED]');
}

export const logger = {
  /** Informational lines are dropped: they would only make a family's day readable in the system log. */
  info(_tag: string, _message: string): void {},

  warn(tag: string, message: string): void {
    console.warn(consoleLine(tag, message));
  },

  error(tag: string, message: string): void {
    console.error(consoleLine(tag, message));
  },
};

function consoleLine(tag: string, message: string): string {
  return `[Kalvio:${tag}] ${redactPii(message)}`;
}

import type { ImageAddress, ImageRequest } from './types';

/** The source to draw for a picture that needs request headers, or null while there is none. */
export function useAuthorizedImage(request: ImageRequest | null): ImageAddress | null {
  return request && { uri: request.uri, headers: request.headers && { ...request.headers } };
}

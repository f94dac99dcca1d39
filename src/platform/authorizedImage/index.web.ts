import { useEffect, useState } from 'react';
import type { ImageAddress, ImageRequest } from './types';

/** The source to draw for a picture that needs request headers, or null while there is none. */
export function useAuthorizedImage(request: ImageRequest | null): ImageAddress | null {
  const [loaded, setLoaded] = useState<{ key: string; uri: string } | null>(null);
  const key = request?.headers ? JSON.stringify([request.uri, request.headers]) : null;

  // An image element sends no headers: the picture is fetched first and drawn from the page's memory.
  useEffect(() => {
    if (!key) return;
    const [uri, headers] = JSON.parse(key);
    const abort = new AbortController();
    let address: string | undefined;
    fetchPicture(uri, headers, abort.signal).then(
      (picture) => {
        address = URL.createObjectURL(picture);
        setLoaded({ key, uri: address });
      },
      // An address that cannot be loaded tells the image so, and with it the image's own error handler.
      () => abort.signal.aborted || setLoaded({ key, uri }),
    );
    return () => {
      abort.abort();
      if (address) URL.revokeObjectURL(address);
    };
  }, [key]);

  if (!request) return null;
  if (!key) return { uri: request.uri };
  return loaded?.key === key ? { uri: loaded.uri } : null;
}

async function fetchPicture(
  uri: string,
  headers: Record<string, string>,
  signal: AbortSignal,
): Promise<Blob> {
  const answer = await fetch(uri, { headers, signal });
  if (!answer.ok) throw new Error(`The server answered with status ${answer.status}`);
  return answer.blob();
}

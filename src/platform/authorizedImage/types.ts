/** A picture to load with request headers, such as a bearer token. */
export interface ImageRequest {
  uri: string;
  headers?: Readonly<Record<string, string>>;
}

/** What an `Image` can draw as its source. */
export interface ImageAddress {
  uri: string;
  headers?: Record<string, string>;
}

export interface Print {
  /** Prints an HTML document to a PDF file in the cache folder "Print" and gives its address, for `share.file`. */
  toPdfFile(html: string): Promise<string>;
}

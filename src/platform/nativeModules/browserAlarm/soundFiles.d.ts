// The browser's bundler turns an imported sound into its address.
declare module '*.wav' {
  const url: string;
  export default url;
}

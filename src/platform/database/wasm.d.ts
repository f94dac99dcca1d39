/** Address of the compiled SQLite, which the bundler copies beside the scripts. */
declare module '@evolu/sqlite-wasm/wasm' {
  const address: string;
  export default address;
}

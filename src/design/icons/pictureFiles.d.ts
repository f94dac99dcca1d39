// The bundler turns an imported picture into what an Image takes as its source.
declare module '*.png' {
  const source: import('react-native').ImageSourcePropType;
  export default source;
}

/**
 * Configures a web-only Expo app with its routes under src/routes.
 */
export default {
  name: 'Empty',
  slug: 'empty',
  scheme: 'empty',
  platforms: ['web'],
  web: { bundler: 'metro', output: 'single' },
  plugins: [['expo-router', { root: 'src/routes' }]],
  experiments: { reactCompiler: true },
};

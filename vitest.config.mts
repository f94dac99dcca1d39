// Two kinds of unit tests: rules in plain Node (*.test.ts), components in jsdom with React Native for the web (*.test.tsx).
import { fileURLToPath } from 'node:url';
import { transformAsync } from '@babel/core';
import { defineConfig } from 'vitest/config';

// Files that animate need the worklets plugin, which Metro gives them in the app.
const worklets = {
  name: 'worklets',
  enforce: 'pre' as const,
  async transform(code: string, id: string) {
    if (id.includes('node_modules') || !/\.tsx?$/.test(id) || !code.includes('react-native-reanimated'))
      return;
    const result = await transformAsync(code, {
      filename: id,
      babelrc: false,
      configFile: false,
      sourceMaps: true,
      presets: [['@babel/preset-typescript', { allExtensions: true, isTSX: id.endsWith('x') }]],
      plugins: ['@babel/plugin-syntax-jsx', 'react-native-worklets/plugin'],
    });
    return result?.code ? { code: result.code, map: result.map } : undefined;
  },
};

const source = fileURLToPath(new URL('./src', import.meta.url));

export default defineConfig({
  plugins: [worklets],
  define: { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' },
  resolve: {
    alias: [
      { find: /^@\//, replacement: `${source}/` },
      { find: /^react-native$/, replacement: 'react-native-web' },
      { find: /^react-native-svg$/, replacement: 'react-native-svg/lib/module/index.js' },
      {
        find: /^react-native-safe-area-context$/,
        replacement: 'react-native-safe-area-context/lib/module/index.js',
      },
    ],
    extensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'],
  },
  test: {
    testTimeout: 15_000,
    server: { deps: { inline: [/react-native/, /expo/] } },
    projects: [
      {
        extends: true,
        test: {
          name: 'rules',
          environment: 'node',
          include: ['{src,stand-ins,tools,tests}/**/*.test.ts'],
          setupFiles: ['tests/setupRules.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'components',
          environment: 'jsdom',
          include: ['src/**/*.test.tsx'],
          setupFiles: ['tests/setupComponents.ts'],
        },
      },
    ],
  },
});

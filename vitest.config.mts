// Two kinds of unit tests: rules in plain Node (*.test.ts), components in jsdom with React Native for the web (*.test.tsx).
import { fileURLToPath } from 'node:url';
import { transformAsync } from '@babel/core';
import { defineConfig } from 'vitest/config';
import { holdsReactCode, typeScriptOptions } from './tools/reactCompiler.mjs';

// As Metro does in the app: components and hooks are compiled, and files that animate get the worklets plugin.
const asInTheApp = {
  name: 'as-in-the-app',
  enforce: 'pre' as const,
  async transform(code: string, id: string) {
    if (id.includes('node_modules') || !/\.tsx?$/.test(id)) return;
    const plugins = [
      ...(holdsReactCode(id, code) ? ['babel-plugin-react-compiler'] : []),
      ...(code.includes('react-native-reanimated') ? ['react-native-worklets/plugin'] : []),
    ];
    if (plugins.length === 0) return;
    const result = await transformAsync(code, { ...typeScriptOptions(id, plugins), sourceMaps: true });
    return result?.code ? { code: result.code, map: result.map } : undefined;
  },
};

// Tests run in one known zone; one that is about zones sets its own. Their processes take over what stands here.
process.env.TZ = 'Europe/Minsk';

const source = fileURLToPath(new URL('./src', import.meta.url));

export default defineConfig({
  plugins: [asInTheApp],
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

import { mergeConfig } from 'vitest/config';
import base from './vitest.config.mts';

// The bench borrows the tests' way of loading the app's modules.
export default mergeConfig(
  { ...base, test: { ...base.test, projects: undefined } },
  {
    test: {
      environment: 'node',
      include: ['tests/bench/**/*.bench.ts'],
      testTimeout: 600_000,
      fileParallelism: false,
      reporters: [['default', { summary: false }]],
      silent: false,
    },
  },
);

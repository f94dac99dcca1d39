import { mergeConfig } from 'vitest/config';
import base from './vitest.config.mts';

// The bench borrows the tests' way of loading the app's modules.
export default mergeConfig(
  { ...base, test: { ...base.test, projects: undefined } },
  {
    test: {
      environment: 'node',
      include: ['tests/bench/**/*.bench.ts'],
      // Two builds and sixty starts take a quarter of an hour on a busy machine.
      testTimeout: 1_800_000,
      fileParallelism: false,
      reporters: [['default', { summary: false }]],
      silent: false,
    },
  },
);

// Measures the paths that people feel, on a large family. It reports and never fails.
import { run, setUp } from './setup.mjs';

setUp();
run(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', '--config', 'vitest.bench.mts']);

// React Compiler leaves out what it cannot compile, and says nothing. Nobody memoises by hand here, so such a
// component would draw all below it anew each time: this names it and fails.
import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { transformSync } from '@babel/core';
import { holdsReactCode, typeScriptOptions } from './reactCompiler.mjs';
import { root } from './setup.mjs';

const FAILURES = ['CompileError', 'CompileSkip', 'PipelineError'];

const skips = [];
let compiled = 0;

for (const name of readdirSync(path.join(root, 'src'), { recursive: true })) {
  const file = path.join('src', name);
  if (!/\.tsx?$/.test(file)) continue;
  const code = readFileSync(path.join(root, file), 'utf8');
  if (!holdsReactCode(file, code)) continue;

  function logEvent(_file, { kind, fnLoc, detail, reason, data }) {
    if (kind === 'CompileSuccess') compiled += 1;
    if (FAILURES.includes(kind))
      skips.push(`${file}:${fnLoc?.start.line}: ${detail?.reason ?? reason ?? data}`);
  }
  const compiler = ['babel-plugin-react-compiler', { logger: { logEvent } }];
  transformSync(code, { ...typeScriptOptions(file, [compiler]), cwd: root, code: false });
}

console.log([...new Set(skips), `${compiled} components and hooks compiled`].join('\n'));
process.exitCode = skips.length === 0 && compiled > 0 ? 0 : 1;

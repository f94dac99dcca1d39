import { buildWeb } from './buildWeb.mjs';
import { serve } from './serve.mjs';

// Each test has a new browser profile, which would copy the whole build. `offline.spec.ts` has a server of its own.
await serve(await buildWeb('web-test'), Number(process.argv[2]), { tries: 0, keptOffline: false });

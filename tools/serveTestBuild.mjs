import { buildWeb } from './buildWeb.mjs';
import { serve } from './serve.mjs';

await serve(await buildWeb('web-test'), Number(process.argv[2]), { tries: 0 });

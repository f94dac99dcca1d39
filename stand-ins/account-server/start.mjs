/*
 * Starts the account server by loading its TypeScript entry through `loadModule`.
 */
import { loadModule } from './loadModule.mjs';

await loadModule('/stand-ins/account-server/main.ts');

import { belarusian } from './catalogues/belarusian';
import { english } from './catalogues/english';
import { kazakh } from './catalogues/kazakh';
import { russian } from './catalogues/russian';
import type { LocaleCode } from './languages';

/**
 * The texts by language and namespace. No text is ever waited for, yet a language is read only when it is first asked
 * for. That takes a module for each: the bundler puts off named imports, but reads a JSON file with whoever imports it.
 */
export const i18nResources = {
  get ru() {
    return russian;
  },
  get en() {
    return english;
  },
  get be() {
    return belarusian;
  },
  get kk() {
    return kazakh;
  },
} satisfies Record<LocaleCode, object>;

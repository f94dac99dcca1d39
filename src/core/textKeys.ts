import type { i18nResources } from './catalogues';

type Catalogues = (typeof i18nResources)['en'];

export type TextNamespace = keyof Catalogues;

type PluralSuffix = '_one' | '_few' | '_many' | '_other';

/** A counted text stands in the catalogue once for each plural form; code asks for the name they share. */
type BaseName<Name extends string> = Name extends `${infer Base}${PluralSuffix}` ? Base : Name;

type KeysOf<Tree, Path extends string = ''> = {
  [Name in keyof Tree & string]: Tree[Name] extends string
    ? `${Path}${BaseName<Name>}`
    : KeysOf<Tree[Name], `${Path}${Name}.`>;
}[keyof Tree & string];

// A table instead of a generic type: each namespace's keys are worked out once for the whole program.
interface TextKeys {
  common: KeysOf<Catalogues['common']>;
  notifications: KeysOf<Catalogues['notifications']>;
  store: KeysOf<Catalogues['store']>;
  platform: KeysOf<Catalogues['platform']>;
  safety: KeysOf<Catalogues['safety']>;
  report: KeysOf<Catalogues['report']>;
  ui: KeysOf<Catalogues['ui']>;
  auth: KeysOf<Catalogues['auth']>;
  today: KeysOf<Catalogues['today']>;
  cabinet: KeysOf<Catalogues['cabinet']>;
  family: KeysOf<Catalogues['family']>;
  profile: KeysOf<Catalogues['profile']>;
}

/**
 * The keys of a namespace: dotted paths into its English catalogue. A key built from the values of an
 * enumeration is one too: `labels.forms.${form}`.
 */
export type TextKey<Namespace extends TextNamespace = 'common'> = TextKeys[Namespace];

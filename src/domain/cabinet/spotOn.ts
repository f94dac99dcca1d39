const SPOT_ON = /на холку|спот[\s-]?он|spot[\s-]?on/i;

/** One pipette, as the stock counts it and as it is given. */
export const PIPETTE = { unit: 'UNIT', amount: 1 } as const;

/** Tells a pet's spot-on by what its pack says. Catalogues call it drops, but its pack holds a few pipettes. */
export function isSpotOn(form: string | null | undefined, name: string, strength: string): boolean {
  return form === 'DROPS' && SPOT_ON.test(`${name} ${strength}`);
}

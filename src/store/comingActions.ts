/** Stands in for a slice that is still to be written, so that the store can be put together meanwhile. */
export function comingActions<Actions>(): Actions {
  return {} as Actions;
}

/** Only browsers need help with the space bar (see the browser's version). */
export function pressOnSpace(_press: () => void): object {
  return {};
}

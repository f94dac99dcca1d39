/** Room for the shadows and focus rings of what is inside, which are cut at the edge. */
const ROOM = 8;

/**
 * Lets the browser skip a card of a long list while it is out of sight. Else each mark, which moves everything below
 * it, would lay out and paint the whole day anew.
 */
export const offscreenRest: object = {
  contentVisibility: 'auto',
  // Until it has been seen once, from then on its own size.
  containIntrinsicSize: 'auto 130px',
  margin: -ROOM,
  padding: ROOM,
};

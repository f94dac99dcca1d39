import type { PickOptions } from './types';

const AVATAR_SIDE = 512;
const PHOTO_SIDE = 1600;

/**
 * Gives the limit of a picture's longer side in pixels. Pictures are stored and sent as text, avatars with every
 * change of the family: none is larger than it is looked at, or read by the recognition of boxes.
 */
export function longestSideOf({ square }: Pick<PickOptions, 'square'>): number {
  return square ? AVATAR_SIDE : PHOTO_SIDE;
}

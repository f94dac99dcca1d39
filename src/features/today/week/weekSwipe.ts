/*
 * How the week strip follows a finger and when it turns to another week. Lengths are pixels, velocities pixels per
 * millisecond.
 */

/** 1 turns to the next week, -1 to the former one. */
export type WeekDirection = 1 | -1;

const TAKE_OVER = 16;
/** How much farther sideways than up or down a finger must move: everything else scrolls the screen. */
const SIDEWAYS = 1.25;
const TURNING_TRAVEL = 38;
const TURNING_VELOCITY = 0.45;

export function isWeekSwipe(dx: number, dy: number): boolean {
  return Math.abs(dx) > TAKE_OVER && Math.abs(dx) > SIDEWAYS * Math.abs(dy);
}

/** Where the strip is, and how opaque, while the finger has moved by `dx`. */
export function followFinger(dx: number, stripWidth: number): { offset: number; opacity: number } {
  const limit = Math.max(120, stripWidth * 0.56);
  const offset = Math.min(limit, Math.max(-limit, dx));
  return { offset, opacity: Math.max(0.45, 1 - (Math.abs(offset) / limit) * 0.45) };
}

/** Null when the strip springs back. */
export function turnOnRelease(dx: number, velocityX: number): WeekDirection | null {
  if (dx < -TURNING_TRAVEL || velocityX < -TURNING_VELOCITY) return 1;
  if (dx > TURNING_TRAVEL || velocityX > TURNING_VELOCITY) return -1;
  return null;
}

/** How far a week slides out, and from how far the next one comes in. */
export function slideDistances(stripWidth: number): { out: number; in: number } {
  const out = Math.min(260, Math.max(120, Math.round(stripWidth * 0.74)));
  return { out, in: Math.round(out * 0.78) };
}

import { cleanup } from '@testing-library/react';
import { afterEach } from 'vitest';

// jsdom lacks it, and the animation runtime asks for the reduced-motion setting while it is imported.
window.matchMedia ??= ((query: string) => ({
  matches: query.includes('prefers-reduced-motion'),
  media: query,
  onchange: null,
  addListener() {},
  removeListener() {},
  addEventListener() {},
  removeEventListener() {},
  dispatchEvent: () => false,
})) as typeof window.matchMedia;

afterEach(cleanup);

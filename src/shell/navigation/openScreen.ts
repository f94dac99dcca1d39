import { type Href, router } from 'expo-router';
import { once } from '@/components/presses/pressOnce';

/** Opens a screen above this one; a double press opens it once. */
export const openScreen = once((href: Href) => router.push(href));

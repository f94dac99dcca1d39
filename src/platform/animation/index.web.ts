/** In a browser, React Native's `Animated` works out each frame in the app's code. */
export const hasNativeDriver: boolean = false;

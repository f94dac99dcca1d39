/** The phone moves what React Native's `Animated` animates by itself, however busy the app's code is. */
export const hasNativeDriver: boolean = true;

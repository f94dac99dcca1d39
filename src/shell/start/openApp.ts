// On a phone the code stands ready, and there is nothing to get ahead with.
import 'expo-router/entry';

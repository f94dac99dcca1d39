import '@/platform/database';
import 'expo-router/entry';

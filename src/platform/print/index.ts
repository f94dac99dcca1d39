import { printToFileAsync } from 'expo-print';
import type { Print } from './types';

export const print: Print = {
  toPdfFile: async (html) => (await printToFileAsync({ html })).uri,
};

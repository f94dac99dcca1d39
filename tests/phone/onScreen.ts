// What the phone shows.
import { jest } from '@jest/globals';
import { screen } from '@testing-library/react-native';
import { store as routerStore } from 'expo-router/build/global-state/router-store';
import type { ReactTestRendererJSON } from 'react-test-renderer';

const COMPLAINT_LENGTH = 900;

const complaints: string[] = [];

export const pathname = () => routerStore.getRouteInfo().pathname;

export function collectComplaints(): void {
  for (const level of ['error', 'warn'] as const) {
    jest.spyOn(console, level).mockImplementation((...parts: unknown[]) => {
      const text = parts.map((part) => (part instanceof Error ? part.stack : String(part))).join(' ');
      complaints.push(`${pathname()}: ${text.slice(0, COMPLAINT_LENGTH)}`);
    });
  }
}

/** What React, React Native or the app has complained about since the last look. */
export const takeComplaints = () => complaints.splice(0);

/** The native views that are drawn, without the screens that lie beneath the one in front. */
export function drawnViews(): ReactTestRendererJSON[] {
  const withChildren = (node: ReactTestRendererJSON | string | null): ReactTestRendererJSON[] =>
    !node || typeof node === 'string' || node.props['aria-hidden']
      ? []
      : [node, ...(node.children ?? []).flatMap(withChildren)];
  return [screen.toJSON()].flat().flatMap(withChildren);
}

export function ownText({ children }: ReactTestRendererJSON): string {
  return (children ?? []).filter((child) => typeof child === 'string').join('');
}

export function texts(): string[] {
  return drawnViews()
    .filter(({ type }) => type === 'Text')
    .map(ownText)
    .filter(Boolean);
}

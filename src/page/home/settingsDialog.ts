// Whether the settings are open, and at which section: any screen may open them.
import { useSyncExternalStore } from 'react';

export type SettingsSectionId = 'account' | 'region' | 'folders' | 'data';

interface SettingsState {
  open: boolean;
  section: SettingsSectionId;
}

let state: SettingsState = { open: false, section: 'account' };
const subscribers = new Set<() => void>();

/** Without a section the one shown last comes back. */
export function openSettings(section: SettingsSectionId = state.section): void {
  change({ open: true, section });
}

export function closeSettings(): void {
  change({ ...state, open: false });
}

export function useSettingsDialog(): SettingsState {
  return useSyncExternalStore(subscribe, () => state);
}

function change(next: SettingsState): void {
  state = next;
  for (const tell of [...subscribers]) tell();
}

function subscribe(tell: () => void): () => void {
  subscribers.add(tell);
  return () => subscribers.delete(tell);
}

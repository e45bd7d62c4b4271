// Whether the settings are open, and at which section: any screen may open them.
import { pageState } from '../kit/pageState.ts';

export type SettingsSectionId =
  'account' | 'profile' | 'company' | 'kp' | 'region' | 'folders' | 'ai' | 'data';

const dialog = pageState<{ open: boolean; section: SettingsSectionId }>({ open: false, section: 'account' });

/** Opens the settings. Without a section the one shown last comes back. */
export function openSettings(section: SettingsSectionId = dialog.get().section): void {
  dialog.set({ open: true, section });
}

export function closeSettings(): void {
  dialog.set({ ...dialog.get(), open: false });
}

export const useSettingsDialog = dialog.use;

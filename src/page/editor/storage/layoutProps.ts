import type { StorageSettings } from '../../../core/records.ts';
import type { StorageLayout } from '../../../core/storage/storageLayout.ts';
import type { RoomInputProps } from '../roomInput.ts';

export interface LayoutProps extends RoomInputProps {
  storage: StorageSettings;
  layout: StorageLayout;
}

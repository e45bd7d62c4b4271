import { fieldRange } from '../../core/project/edits/fieldTable.ts';
import { setRoomT } from '../../core/project/edits/regimeSetters.ts';
import { NumberField } from '../kit/fields/NumberField.tsx';
import type { RoomInputProps } from './roomInput.ts';

/** The air temperature of a room. What is stored in it follows. */
export function RoomTemperature({ label, input, update }: RoomInputProps & { label: string }) {
  return (
    <NumberField
      label={label}
      unit="°C"
      range={fieldRange('room.tRoom')}
      value={input.room.tRoom}
      onChange={(t) => update((stored) => setRoomT(stored, t))}
    />
  );
}

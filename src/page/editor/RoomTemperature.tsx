import { useRef } from 'react';
import { fieldRange } from '../../core/project/edits/fieldTable.ts';
import { setRoomT } from '../../core/project/edits/regimeSetters.ts';
import type { ChamberInput } from '../../core/records.ts';
import { NumberField } from '../kit/fields/NumberField.tsx';
import type { RoomInputProps } from './roomInput.ts';

/** The air temperature of a room. What is stored in it follows. */
export function RoomTemperature({ label, input, update }: RoomInputProps & { label: string }) {
  // Where the typing began: what the goods were then decides, not what half a number made of them.
  const typing = useRef<{ before: ChamberInput; t: number }>(undefined);
  const { tRoom } = input.room;
  return (
    <NumberField
      label={label}
      unit="°C"
      range={fieldRange('room.tRoom')}
      value={tRoom}
      onChange={(t) => {
        const before = typing.current?.t === tRoom ? typing.current.before : input;
        typing.current = { before, t };
        update((stored) => setRoomT(stored, t, before));
      }}
      onDone={() => {
        typing.current = undefined;
      }}
    />
  );
}

import { useState } from 'react';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import { ScreenLink } from '../ScreenLink.tsx';
import { FullLoad } from './FullLoad.tsx';
import type { ProductProps } from './productProps.ts';

/** How much of the product the room holds: by the layout of the goods, by an estimate, or as typed. */
export function StoredMass({ editor, ...product }: ProductProps & EditorProps) {
  const { input, update, load } = product;
  const { storage } = input;
  const [estimating, setEstimating] = useState(false);
  const set = (storedMass: number) =>
    update((room) => {
      Object.assign(room.products[0] ?? {}, { storedMass });
      if (room.storage) room.storage.massManual = true;
    });
  const follow = () =>
    update((room) => {
      delete room.storage?.massManual;
    });
  const toStorage = storage && editor.has('storage') && (
    <ScreenLink editor={editor} to="storage">
      {translate(storage.massManual ? 'storage.title' : 'storage.note.mass')}
    </ScreenLink>
  );
  const toEstimate = !storage && (
    <LinkButton aria-expanded={estimating} onClick={() => setEstimating(!estimating)}>
      {estimating ? 'скрыть расчёт загрузки' : 'рассчитать полную загрузку'}
    </LinkButton>
  );
  return (
    <>
      <NumberField
        label="Масса на хранении"
        unit="кг"
        range={fieldRange('product.storedMass')}
        value={load.storedMass}
        {...(storage && { auto: !storage.massManual, onAuto: follow })}
        onChange={set}
        note={toStorage || toEstimate}
      />
      {!storage && estimating && <FullLoad {...product} />}
    </>
  );
}

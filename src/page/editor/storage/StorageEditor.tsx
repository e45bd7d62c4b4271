import { useState } from 'react';
import type { ChamberInput, StackKindId, UnitPresetId } from '../../../core/records.ts';
import { resolveStorage, STACK_KINDS, UNIT_PRESETS } from '../../../core/storage/stackKinds.ts';
import { storageLayout } from '../../../core/storage/storage.ts';
import { resetLayout, setLoadUnit, setStackKind } from '../../../core/storage/storageEdits.ts';
import { num, numFixed } from '../../../core/text/numbers.ts';
import { sentence } from '../../../core/text/words.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import type { RoomInputProps } from '../roomInput.ts';
import { LayoutFields } from './LayoutFields.tsx';
import type { LayoutProps } from './layoutProps.ts';
import { MainFields } from './MainFields.tsx';
import { StorageFacts } from './StorageFacts.tsx';
import { StoragePlan } from './StoragePlan.tsx';

/** How the product of a room is stored, and what fits in. */
export function StorageEditor({ input, update }: RoomInputProps) {
  const { storage } = input;
  const layout = storageLayout(input);
  return (
    <FieldSection title="Как и в чём храним">
      <FieldStack>
        <SelectField<StackKindId | ''>
          label="Способ хранения"
          value={storage?.kind ?? ''}
          options={[
            { value: '', title: 'не задан' },
            ...STACK_KINDS.map(({ id, title }) => ({ value: id, title })),
          ]}
          onChange={(kind) => update((room) => setStackKind(room, kind || undefined))}
        />
      </FieldStack>
      {storage && layout ? (
        <Layout input={input} update={update} storage={storage} layout={layout} />
      ) : (
        <Note>
          Выберите, как хранится продукт: программа расставит боксы, паллеты или стеллажи в камере, посчитает
          места и вместимость, поставит массу на хранении в расчёт, а в развёрнутом КП покажет план
          расстановки.
        </Note>
      )}
    </FieldSection>
  );
}

function Layout(props: LayoutProps) {
  const { input, update, storage, layout } = props;
  const remarks = layout.remarks.map(({ text }) => text).join('; ');
  const [more, setMore] = useState(false);
  const { kind, unit } = resolveStorage(storage);
  return (
    <>
      {kind.units.length > 1 && (
        <FieldStack>
          <SelectField<UnitPresetId>
            label="В чём"
            value={kind.units.find((id) => UNIT_PRESETS[id] === unit)!}
            options={kind.units.map((id) => ({ value: id, title: UNIT_PRESETS[id].title }))}
            onChange={(id) => update((room) => setLoadUnit(room, id))}
          />
        </FieldStack>
      )}
      <Note>{sentence(kind.hint)}</Note>
      <MainFields {...props} />
      <LinkButton aria-expanded={more} onClick={() => setMore(!more)}>
        {more ? 'скрыть параметры расстановки' : 'ещё параметры расстановки'}
      </LinkButton>
      {more && (
        <>
          <LayoutFields {...props} />
          <LinkButton onClick={() => update(resetLayout)}>вернуть все параметры по умолчанию</LinkButton>
        </>
      )}
      <StorageFacts layout={layout} />
      {remarks && <Note>{sentence(remarks)}</Note>}
      <StoragePlan input={input} layout={layout} />
      <InBalance input={input} update={update} storage={storage} layout={layout} />
    </>
  );
}

/** What the balance takes from the layout, and the way back from a mass typed there. */
function InBalance({ input, update, storage, layout }: LayoutProps) {
  const { fillPct = 100, massManual, tareManual } = storage;
  const follow = (key: 'massManual' | 'tareManual') => () =>
    update((room: ChamberInput) => {
      delete room.storage?.[key];
    });
  return (
    <Note>
      {massManual ? (
        <>
          Масса на хранении задана вручную.{' '}
          <LinkButton onClick={follow('massManual')}>по вместимости</LinkButton>
        </>
      ) : (
        <>
          Масса на хранении в расчёте — по вместимости{fillPct < 100 && ` × ${num(fillPct)} %`}:{' '}
          {numFixed((input.products[0]?.storedMass ?? 0) / 1000, 1)} т.
        </>
      )}
      {layout.tareKg > 0 &&
        (tareManual ? (
          <>
            {' '}
            Тара в балансе задана вручную. <LinkButton onClick={follow('tareManual')}>по местам</LinkButton>
          </>
        ) : (
          ` Тара в балансе — ${layout.material?.toLowerCase()}, ${num(layout.tareKg)} кг на место.`
        ))}
    </Note>
  );
}

import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { setArrival, setEnd, setMode } from '../../../core/project/edits/regimeSetters.ts';
import type { ProductLoad, ProductMode } from '../../../core/records.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { Segmented } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import type { EditorProps } from '../editor.ts';
import type { RoomInputProps } from '../roomInput.ts';
import { FreezingTime } from './FreezingTime.tsx';
import { Packaging } from './Packaging.tsx';
import styles from './ProductProcessing.module.css';
import { USUAL_BATCH_HOURS } from './processing.ts';
import type { ProductProps } from './productProps.ts';
import { StoredMass } from './StoredMass.tsx';
import { ThermalProperties } from './ThermalProperties.tsx';

const MODES: Readonly<Record<ProductMode, { title: string; note: string }>> = {
  storage: {
    title: 'Хранение',
    note: 'Продукт поступает в камеру уже близким к температуре хранения; считается суточное поступление.',
  },
  cooling: {
    title: 'Охлаждение',
    note: 'Партия охлаждается от температуры поступления до конечной за заданное время, без замерзания.',
  },
  freezing: {
    title: 'Шоковая заморозка',
    note: 'Партия замораживается за заданное время: охлаждение, кристаллизация (скрытая теплота) и доохлаждение до конечной температуры в центре.',
  },
};

/** How the product comes in, in what quantity, and what happens to it in the room. */
export function ProductProcessing({
  editor,
  input,
  update,
  load,
}: RoomInputProps & EditorProps & Pick<ProductProps, 'load'>) {
  const { mode } = input;
  const change = (values: Partial<ProductLoad>) =>
    update((room) => {
      Object.assign(room.products[0] ?? {}, values);
    });
  const product = { input, update, load, change };
  return (
    <FieldSection title={`Обработка продукта: ${load.name}`}>
      <Segmented
        label="Обработка"
        className={styles.modes}
        value={mode}
        options={(Object.keys(MODES) as ProductMode[]).map((id) => ({ value: id, title: MODES[id].title }))}
        onChange={(next) => update((room) => setMode(room, next))}
      />
      <Note>{MODES[mode].note}</Note>
      <NumberField
        label={mode === 'storage' ? 'Суточное поступление' : 'Масса партии'}
        unit={mode === 'storage' ? 'кг/сут' : 'кг'}
        range={fieldRange('product.mass')}
        value={load.mass}
        onChange={(mass) => change({ mass })}
      />
      {mode !== 'storage' && <Batch {...product} />}
      <NumberField
        label="t поступающей продукции"
        unit="°C"
        range={fieldRange('product.tIn')}
        value={load.tIn}
        onChange={(tIn) => update((room) => setArrival(room, tIn))}
      />
      <NumberField
        label={mode === 'freezing' ? 'Конечная t в центре' : 'Конечная t продукта'}
        unit="°C"
        range={fieldRange('product.tOut')}
        value={load.tOut}
        onChange={(tOut) => update((room) => setEnd(room, tOut))}
      />
      <StoredMass {...product} editor={editor} />
      <ThermalProperties {...product} />
      {mode === 'freezing' && <FreezingTime {...product} />}
      <Packaging input={input} update={update} />
    </FieldSection>
  );
}

/** How long a batch is treated, and how many a day. */
function Batch({ input: { mode }, load, change }: ProductProps) {
  return (
    <>
      <NumberField
        label={mode === 'freezing' ? 'Время заморозки партии' : 'Время охлаждения партии'}
        unit="ч"
        value={load.processHours ?? USUAL_BATCH_HOURS}
        onChange={(hours) => change({ processHours: Math.max(0.1, hours) })}
      />
      <NumberField
        label="Партий в сутки"
        value={load.batchesPerDay ?? 1}
        onChange={(n) => change({ batchesPerDay: Math.max(0, n) })}
      />
    </>
  );
}

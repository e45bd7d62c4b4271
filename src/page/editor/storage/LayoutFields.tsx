import type { StorageSettings } from '../../../core/records.ts';
import { resolveStorage } from '../../../core/storage/stackKinds.ts';
import { setStorage } from '../../../core/storage/storageEdits.ts';
import { roundTo } from '../../../core/text/numbers.ts';
import { FieldStack } from '../../kit/fields/Field.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { AutoNumField, type AutoSetting } from './AutoNumField.tsx';
import type { LayoutProps } from './layoutProps.ts';

/** The further parameters of a layout: places, gaps and rows. */
export function LayoutFields({ update, storage, layout: { dense } }: LayoutProps) {
  const { kind, unit, depthWall, depthInner } = resolveStorage(storage);
  const edit = (change: Parameters<typeof setStorage>[1]) => update((room) => setStorage(room, change));
  const mm = (name: AutoSetting, label: string, usual: number, least: number, hint?: string) => (
    <AutoNumField
      storage={storage}
      edit={edit}
      name={name}
      label={label}
      hint={hint}
      unit="мм"
      value={storage[name] ?? usual}
      toStored={(value) => Math.max(least, value)}
    />
  );
  const places = (name: AutoSetting, label: string, value: number) => (
    <AutoNumField
      storage={storage}
      edit={edit}
      name={name}
      label={label}
      value={value}
      toStored={(typed) => Math.max(1, roundTo(typed, 1))}
    />
  );
  const [bulk, hanging, shelves] = [kind.id === 'bulk', kind.id === 'hanging', kind.id === 'shelves'];
  return (
    <>
      <FieldStack>
        <SelectField<NonNullable<StorageSettings['along']> | ''>
          label="Ряды"
          value={storage.along ?? ''}
          options={[
            { value: '', title: dense ? 'сами (как больше мест)' : 'сами (проходы к двери)' },
            { value: 'x', title: 'вдоль длины камеры' },
            { value: 'y', title: 'вдоль ширины камеры' },
          ]}
          auto={!storage.along}
          onAuto={() => edit({ along: undefined })}
          onChange={(along) => edit({ along: along || undefined })}
        />
      </FieldStack>
      {!bulk && mm('a', 'Место по фронту', unit.a, SMALLEST_MM)}
      {!bulk && mm('b', hanging ? 'Шаг путей' : 'Место в глубину', unit.b, SMALLEST_MM)}
      {!bulk && !hanging && mm('h', shelves ? 'Шаг полок' : 'Высота места с грузом', unit.h, SMALLEST_MM)}
      {!bulk && mm('gapMm', 'Зазор между местами', kind.gapMm, 0)}
      {mm('wallGapMm', 'Отступ от стен', kind.wallGapMm, 0)}
      {!hanging && mm('topGapMm', 'Зазор от груза до потолка', kind.topGapMm, 0, TOP_GAP_HINT)}
      {!dense && places('depthWall', 'Мест в глубину у стены', depthWall)}
      {!dense && places('depthInner', 'Мест в глубину между проходами', depthInner)}
    </>
  );
}

/** Smallest place for a load, whatever is typed. */
const SMALLEST_MM = 100;
const TOP_GAP_HINT = 'Воздух над грузом и под воздухоохладителями: обычно не меньше 0,5–1 м';

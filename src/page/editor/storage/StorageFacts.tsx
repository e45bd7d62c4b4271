import { placeWord } from '../../../core/storage/stackKinds.ts';
import { countedPlaces } from '../../../core/storage/storage.ts';
import type { StorageLayout } from '../../../core/storage/storageLayout.ts';
import { num, numFixed } from '../../../core/text/numbers.ts';
import styles from './Storage.module.css';

/** What the layout gives: places, tiers, capacity. */
export function StorageFacts({ layout }: { layout: StorageLayout }) {
  const { capacityKg, stackH, floorUse } = layout;
  const facts: [label: string, value: string, unit: string][] = [
    ...placeFacts(layout),
    ['Вместимость', numFixed(capacityKg / 1000, 1), 'т'],
    ['Груз до', numFixed(stackH, 1), 'м'],
    ['Под грузом', `${num(floorUse * 100)} %`, 'пола'],
  ];
  return (
    <dl className={styles.facts}>
      {facts.map(([label, value, unit]) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>
            <b>{value}</b> {unit}
          </dd>
        </div>
      ))}
    </dl>
  );
}

function placeFacts(layout: StorageLayout): [string, string, string][] {
  const { kind, cargoArea, floorPlaces, tiers, places } = layout;
  if (kind === 'bulk') return [['Площадь под насыпью', num(cargoArea), 'м²']];
  if (kind === 'hanging') return [['Подвесных путей', num(countedPlaces(layout)), 'м']];
  return [
    ['На полу', num(floorPlaces), placeWord(floorPlaces, kind)],
    ['Ярусов', num(tiers), ''],
    ['Всего', num(places), placeWord(places, kind)],
  ];
}

import { num } from '../../../../core/text/numbers.ts';
import { TEXT_SIZES } from '../../sheet/paper.ts';
import { SheetTable } from '../../sheet/SheetTable.tsx';
import { SheetText } from '../../sheet/SheetText.tsx';
import { shortened } from '../shortened.ts';
import type { CanopyView } from './canopyView.ts';
import { FloorNode } from './FloorNode.tsx';
import { FootingNode } from './FootingNode.tsx';
import { HangerNode } from './HangerNode.tsx';

/** The nodes of a canopy, and all its steel. */
export function NodesSheet({ view }: { view: CanopyView }) {
  return (
    <>
      <FootingNode view={view} />
      <FloorNode view={view} />
      {view.hangers.length > 0 && <HangerNode view={view} />}
      <SheetText x={354} y={130} size={TEXT_SIZES.m} anchor="middle">
        Ведомость металлоконструкций
      </SheetText>
      <SheetTable
        x={296}
        y={133}
        rowH={5.2}
        cols={[52, 30, 11, 21]}
        align="llcc"
        head={['Элемент', 'Сечение', 'Кол.', 'Масса, кг']}
        rows={steelOf(view)}
      />
    </>
  );
}

function steelOf({ canopy: { members, steelKg, hangersKg } }: CanopyView): (string | number)[][] {
  return [
    ...members.map(({ role, section, qty, massKg }) => [
      role.replace('Связи, фасонки, опорные узлы, метизы', 'Связи, фасонки, метизы'),
      shortened(section, 15, 14),
      qty,
      num(massKg),
    ]),
    ...(hangersKg === 0 ? [] : [['Подвесы и балки потолка', '2∟63×5', '', num(hangersKg)]]),
    ['Итого', '', '', num(steelKg + hangersKg)],
  ];
}

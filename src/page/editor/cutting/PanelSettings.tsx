import { hallHangerRemarks } from '../../../core/construction/panels/hallHangers.ts';
import { panelRemarks } from '../../../core/construction/panels/panelChecks.ts';
import { DEFAULT_PANELS, PANEL_WIDTHS } from '../../../core/construction/panels/panelCut.ts';
import type { ChamberPanels } from '../../../core/construction/panels/panels.ts';
import type { PanelSettings as Settings } from '../../../core/records.ts';
import { numFixed, sumOf } from '../../../core/text/numbers.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { CheckBox, Segmented } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import styles from './PanelsScreen.module.css';
import type { PanelsProps } from './panelsProps.ts';

/** What holds for the panels of all rooms, and what is doubtful about them. */
export function PanelSettings({ editor, entries, several, pitched }: PanelsProps) {
  const { widthMm, floorPanels } = editor.rooms[0]!.input.panels ?? DEFAULT_PANELS;
  const set = (change: Partial<Settings>) =>
    editor.editEveryRoom((input) => {
      input.panels = { ...(input.panels ?? DEFAULT_PANELS), ...change };
    });
  const title = several ? translate('panels.titleMany', { n: entries.length }) : translate('panels.title');
  return (
    <FieldSection title={title}>
      <div className={styles.width}>
        Ширина панели:
        <Segmented
          label="Ширина панели"
          value={String(widthMm)}
          onChange={(width) => set({ widthMm: Number(width) })}
          options={PANEL_WIDTHS.map((width) => ({ value: String(width), title: `${width} мм` }))}
        />
      </div>
      <CheckBox
        label="Пол из сэндвич-панелей (толщина — по слою изоляции пола)"
        checked={floorPanels}
        onChange={(on) => set({ floorPanels: on })}
      />
      {entries.map((entry) => (
        <CommonCeilingNote key={entry.chamber.id} {...entry} />
      ))}
      <Note>
        Настройки общие для всех камер. Толщина панелей — по слою изоляции каждой стены на вкладке
        «Ограждения» своей камеры. Узлы: длинные стены Б и Г перекрывают торцы; длина стеновой панели — чистая
        высота камеры, потолок лежит сверху на стенах (камера 6 м — панель 6000, снаружи 6,1 м при потолке 100
        мм).
        {several &&
          ' Общая стена двух помещений учитывается один раз — у того, что первое по порядку в списке (если оно ниже соседа, его панели на общем участке — во всю высоту соседа); при частичном примыкании у второго — только свои участки стены.'}
      </Note>
      {pitched && (
        <Note>
          Скатная кровля: кровельные панели шириной 1000 мм лежат вдоль ската на прогонах каркаса, от свеса у
          карниза до конька (верхнего края); скат длиннее 13,5 м — в несколько рядов с нахлёстом 300 мм. Стены
          идут до низа кровли: каждая панель фронтона заказывается целой по наибольшей высоте над ней и
          подрезается по уклону на месте. У стены существующего здания панели не ставятся, кровля примыкает к
          ней без свеса.
        </Note>
      )}
      <Remarks editor={editor} entries={entries} several={several} />
      {hallHangerRemarks(editor.rooms, editor.project.build).map(({ text }) => (
        <Note key={text} kind="warn">
          {text}
        </Note>
      ))}
    </FieldSection>
  );
}

function CommonCeilingNote({ contour, layout }: ChamberPanels) {
  if (!contour) return null;
  const { names, thicknessMm } = contour;
  const area = sumOf(
    layout.surfaces.filter(({ id }) => id === 'ceiling').map(({ grossAreaM2 }) => grossAreaM2),
  );
  return (
    <Note>
      Потолок {names.map((name) => `«${name}»`).join(', ')} — общий по наружному контуру: {numFixed(area, 1)}{' '}
      м², панели {thicknessMm} мм от фермы до фермы на спаренном уголке по нижнему поясу ферм; в раскрое — у «
      {names[0]}». Переключается на этапе «Стройка», раздел «Навес».
    </Note>
  );
}

/** A remark on several rooms stands once, with all their names. */
function Remarks({ editor, entries, several }: Omit<PanelsProps, 'pitched'>) {
  const roomsByText = new Map<string, Set<string>>();
  for (const entry of entries) {
    for (const { text } of panelRemarks(entry, editor.project.build)) {
      roomsByText.set(text, (roomsByText.get(text) ?? new Set()).add(entry.chamber.name));
    }
  }
  if (roomsByText.size === 0) return null;
  return (
    <Note kind="warn">
      {[...roomsByText].map(([text, rooms]) => (
        <p key={text} className={styles.warning}>
          {several && `${[...rooms].join(', ')}: `}
          {text}
        </p>
      ))}
    </Note>
  );
}

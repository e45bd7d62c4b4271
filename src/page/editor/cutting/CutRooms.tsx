import { Fragment, memo } from 'react';
import type { ChamberPanels } from '../../../core/construction/panels/panels.ts';
import { panelsOf } from '../../../core/project/derived.ts';
import { dimensionsText, hasPanelRoof } from '../../../core/room/roof.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import type { Editor, EditorProps } from '../editor.ts';
import { CutSurface } from './CutSurface.tsx';
import styles from './PanelsScreen.module.css';

/** Every surface of every room as it is cut. These many drawings may come a moment after the figures. */
export const CutRooms = memo(function CutRooms({ editor }: EditorProps) {
  const several = editor.rooms.length > 1;
  const pitched = editor.rooms.some(({ input }) => hasPanelRoof(input));
  return (
    <FieldSection title="Схема раскроя">
      {panelsOf(editor.project).map((entry) => (
        <Fragment key={entry.chamber.id}>
          {(several || hasPanelRoof(entry.chamber.input)) && (
            <h4 className={styles.room}>
              {several && `${entry.chamber.name} · `}
              {dimensionsText(entry.chamber.input)}
            </h4>
          )}
          <Surfaces editor={editor} entry={entry} />
        </Fragment>
      ))}
      <Note>
        Правая кнопка на стене, потолке или кровле — убрать из раскроя, сметы и КП (вернуть — Ctrl+Z или в
        списке выше). Вид снаружи. Серым — доборные панели (распил по ширине), красным — проём двери,
        оранжевая рамка — панели с вырезом.
        {pitched &&
          ' На стенах под скатом штрихом — длина панели по закупке, заливкой — после подрезки по уклону; на кровле штрихом — внутренний контур камеры, за ним — свесы.'}
      </Note>
    </FieldSection>
  );
});

function Surfaces({ editor, entry: { chamber, layout } }: { editor: Editor; entry: ChamberPanels }) {
  const { id } = chamber;
  const inHand = editor.focus === 'room' && editor.room.id === id ? editor.surface : undefined;
  return (
    <div className={styles.surfaces}>
      {layout.surfaces.map((surface, i) => (
        <CutSurface
          key={surface.key ?? `${surface.id} ${i}`}
          surface={surface}
          roomId={id}
          active={surface.id === inHand}
          onClick={() => editor.selectSurface(id, surface.id)}
        />
      ))}
    </div>
  );
}

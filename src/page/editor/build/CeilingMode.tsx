import { contourCeilingGroups } from '../../../core/construction/panels/commonCeilings.ts';
import { Segmented } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import styles from './Build.module.css';
import type { BuildPart } from './buildPart.ts';

/** Whether rooms of one height that stand together share a ceiling. */
export function CeilingMode({ part: { editor, build, set } }: { part: BuildPart }) {
  const groups = contourCeilingGroups(editor.rooms);
  if (groups.length === 0) return null;
  const isCommon = build.ceiling === 'contour';
  return (
    <>
      <h4 className={styles.heading}>{translate('build.ceilingMode')}</h4>
      <Segmented
        className={styles.modes}
        label={translate('build.ceilingMode')}
        value={isCommon ? 'contour' : 'rooms'}
        onChange={(mode) => set({ ceiling: mode === 'contour' ? 'contour' : undefined })}
        options={[
          {
            value: 'rooms',
            title: translate('build.ceilingRooms'),
            hint: translate('build.ceilingRoomsHint'),
          },
          {
            value: 'contour',
            title: translate('build.ceilingContour'),
            hint: translate('build.ceilingContourHint'),
          },
        ]}
      />
      {isCommon ? (
        <>
          <Note>{translate('build.ceilingContourHint')}</Note>
          {groups.map(({ ids, names, thicknessMm: thk, thinner }) => (
            <Note key={ids[0]}>
              {translate('build.ceilingGroup', { names: names.join(', '), thk })}
              {thinner.length > 0 &&
                ` ⚠ ${translate('build.ceilingThinner', { names: thinner.map((name) => `«${name}»`).join(', '), thk })}`}
            </Note>
          ))}
        </>
      ) : (
        <Note>
          {translate('build.ceilingSuggest', {
            names: groups.map(({ names }) => names.join(', ')).join('; '),
          })}
        </Note>
      )}
    </>
  );
}

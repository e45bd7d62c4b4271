import type { FrameDesign } from '../../../core/construction/frames/frame.ts';
import { frameSupportDelta } from '../../../core/construction/frames/frames.ts';
import { frameWallText } from '../../../core/construction/frames/frameWallText.ts';
import { editChamberInput } from '../../../core/project/edits/editInputs.ts';
import { setExistingWall, setWallBearing } from '../../../core/project/edits/surfaceSetters.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { dimensionsText, roofText } from '../../../core/room/roof.ts';
import { surfaceOf, WALL_LETTERS, WALLS } from '../../../core/room/surfaces.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import table from '../../kit/table.module.css';
import { translate } from '../../kit/texts/translate.ts';
import { tip } from '../../kit/tip.ts';
import styles from './Build.module.css';
import type { BuildPart } from './buildPart.ts';

/** Which walls of a room are old ones, and which of these carry its frame. */
export function FrameWallsTable({ part, frame }: { part: BuildPart; frame: FrameDesign }) {
  const { editor, build } = part;
  const room = editor.rooms.find(({ id }) => id === frame.chamberId)!;
  const { input, name } = room;
  const edit = (change: (stored: ChamberInput) => void) =>
    editor.edit((now) => editChamberInput(now, room.id, change));
  const saved = frameSupportDelta(room, build);
  return (
    <>
      <h4 className={styles.heading}>
        {name}: {dimensionsText(input)}, {roofText(input)}
      </h4>
      <table className={classes(table.table, styles.walls)}>
        <thead>
          <tr>
            <th>{translate('build.wall')}</th>
            <th {...tip(translate('build.existingTitle'))}>{translate('build.existing')}</th>
            <th {...tip(translate('build.bearingTitle'))}>{translate('build.bearing')}</th>
          </tr>
        </thead>
        <tbody>
          {WALLS.map((wall) => {
            const letter = WALL_LETTERS[wall];
            const { noPanels, bearing, adjacentChamberId } = surfaceOf(input, wall) ?? {};
            const isOld = noPanels === true;
            const isBearing = isOld && bearing !== false;
            const beyond = adjacentChamberId ? 'build.linked' : isOld && 'build.noPanels';
            return (
              <tr key={wall} {...tip(frameWallText(frame, wall))}>
                <td>{letter}</td>
                <td>
                  <CheckBox
                    aria-label={`${translate('build.existing')}: ${letter}`}
                    label={beyond && translate(beyond)}
                    checked={isOld}
                    disabled={adjacentChamberId !== undefined}
                    onChange={(on) => edit((stored) => setExistingWall(stored, wall, on))}
                  />
                </td>
                <td>
                  <CheckBox
                    aria-label={`${translate('build.bearing')}: ${letter}`}
                    label={isBearing && translate('build.onTables')}
                    checked={isBearing}
                    disabled={!isOld}
                    onChange={(on) => edit((stored) => setWallBearing(stored, wall, on))}
                  />
                </td>
              </tr>
            );
          })}
        </tbody>
      </table>
      {saved && (
        <Note>
          {translate('build.savings', {
            columns: saved.columns,
            foundations: saved.foundations,
            steel: numFixed(saved.steelKg / 1000),
            concrete: numFixed(saved.concreteM3, 1),
            supports: saved.supports,
          })}
        </Note>
      )}
    </>
  );
}

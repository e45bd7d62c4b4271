import { equipmentPlan } from '../../../core/project/derived.ts';
import { editChamberInput } from '../../../core/project/edits/editInputs.ts';
import { editEquipment } from '../../../core/refrigeration/equipment.ts';
import { doorsOf } from '../../../core/room/doorTypes.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { Button } from '../../kit/Button.tsx';
import { tip } from '../../kit/tip.ts';
import type { EditorProps } from '../editor.ts';
import styles from './UnitsPlanHead.module.css';

/** Whose equipment can be moved on the plan, how to give its places back to the program, and what is wrong there. */
export function UnitsPlanHead({ editor }: EditorProps) {
  const { project, room, focus } = editor;
  const { input, name, id } = room;
  const { plans } = equipmentPlan(project);
  const plan = plans.find(({ chamberId }) => chamberId === id);
  const { coolers, outdoorUnit, evaporators, condenserSpot } = input.equipment ?? {};
  const isByHand = coolers || outdoorUnit || evaporators || condenserSpot;

  const placeAgain = () =>
    editor.edit(
      (now) =>
        editChamberInput(now, id, (stored) => {
          stored.equipment = editEquipment(stored.equipment, {
            coolers: undefined,
            outdoorUnit: undefined,
            evaporators: undefined,
            condenserSpot: undefined,
          });
        }),
      'push',
    );
  if (focus !== 'room') {
    return <div className={styles.bar}>Щелчок по камере выбирает её: тогда её блоки можно двигать.</div>;
  }
  const has = () => {
    if (plan) return ` · ВО ${plan.coolers.length} шт · трасса ${numFixed(plan.routeM, 1)} м`;
    return doorsOf(input).length > 0 ? ' · без холода, только двери' : ' · без холода и без своих дверей';
  };
  const notes = plan?.remarks.map(({ text }) => text) ?? [];
  return (
    <div className={styles.bar}>
      <span>
        Двигаются блоки камеры <b>{name}</b>
        {has()}
        {notes.length === 0 && '. Щелчок по другой камере выбирает её.'}
      </span>
      {notes.length > 0 && (
        // One line for all: the picture below stays where it is when another room is chosen.
        <span className={styles.notes} {...tip(notes.join('\n'))}>
          <i>⚠</i> {notes.join(' ')}
        </span>
      )}
      {isByHand && (
        <Button look="quiet" icon="undo" onClick={placeAgain}>
          Вернуть авторасстановку
        </Button>
      )}
    </div>
  );
}

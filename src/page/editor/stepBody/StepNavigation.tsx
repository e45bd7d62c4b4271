import { chamberStepsFor } from '../../../core/project/workspace.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { SCREEN_TITLES, type ScreenId } from '../../../core/screens.ts';
import { Button, IconButton } from '../../kit/Button.tsx';
import { Icon } from '../../kit/Icon.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import styles from './ChamberStepBody.module.css';

export interface StepNavigationProps extends EditorProps {
  /** Called when another step has been opened. */
  onMoved: () => void;
}

/** The way through the steps of a room, across the stages: those that the editor has. */
export function StepNavigation({ editor, onMoved }: StepNavigationProps) {
  const { room, screen } = editor;
  const steps = chamberStepsFor(isCooled(room.input)).filter(editor.has);
  const at = steps.indexOf(screen);
  const [previous, next] = [steps[at - 1], at < 0 ? undefined : steps[at + 1]];
  const go = (step: ScreenId) => {
    editor.goTo(step);
    onMoved();
  };
  return (
    <nav className={styles.navigation} aria-label="Шаги помещения">
      {previous ? (
        <IconButton
          icon="left"
          title={translate('step.back', { title: SCREEN_TITLES[previous] })}
          onClick={() => go(previous)}
        />
      ) : (
        <IconButton
          icon="left"
          title={translate('step.back', {
            title: `${translate('stage.layout')}: ${translate('step.planTip')}`,
          })}
          aria-label={translate('step.back', { title: translate('stage.layout') })}
          onClick={() => editor.selectRoom(room.id, 'rooms')}
        />
      )}
      <span className={styles.count}>
        {at >= 0 && translate('step.of', { n: at + 1, total: steps.length })}
      </span>
      {next && (
        <Button look="main" className={styles.next} onClick={() => go(next)}>
          {translate('step.next', { title: SCREEN_TITLES[next] })}
          <Icon name="right" size={14} />
        </Button>
      )}
    </nav>
  );
}

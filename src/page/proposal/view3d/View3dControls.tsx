import type { ViewCamera } from '../../../core/records.ts';
import type { SceneLabel } from '../../../core/scene/sceneLabels.ts';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { CheckBox, Slider } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import type { LabelEdits } from './labelEdits.ts';
import styles from './View3dDialog.module.css';

export interface CameraControlsProps {
  cam: ViewCamera;
  isAuto: boolean;
  onCam: (change: (now: ViewCamera) => ViewCamera) => void;
  onAuto: () => void;
}

export function CameraControls({ cam, isAuto, onCam, onAuto }: CameraControlsProps) {
  const { az, el, zoom = 1 } = cam;
  const turn = (by: number) => onCam((now) => ({ ...now, az: now.az + by }));
  const percent = Math.round(zoom * 100);
  return (
    <FieldSection title={`Ракурс${isAuto ? ' · авто' : ''}`}>
      <Slider
        label="Поворот"
        min={0}
        max={359}
        step={1}
        value={Math.round(az) % 360}
        text={`${Math.round(az) % 360}°`}
        onChange={(value) => onCam((now) => ({ ...now, az: value }))}
      />
      <Slider
        label="Наклон"
        min={3}
        max={89}
        step={1}
        value={Math.round(el)}
        text={`${Math.round(el)}°`}
        onChange={(value) => onCam((now) => ({ ...now, el: value }))}
      />
      <Slider
        label="Масштаб"
        min={50}
        max={400}
        step={5}
        value={percent}
        text={`${percent} %`}
        onChange={(value) => onCam((now) => ({ ...now, zoom: value / 100 }))}
      />
      <div className={styles.buttons}>
        <Button title="Повернуть склад на 45°" onClick={() => turn(45)}>
          ⟲ 45°
        </Button>
        <Button title="Повернуть склад на 45° в другую сторону" onClick={() => turn(-45)}>
          ⟳ 45°
        </Button>
        <Button
          title="Весь склад в кадре (двойной щелчок по картинке)"
          onClick={() => onCam((now) => ({ az: now.az, el: now.el }))}
        >
          Вписать
        </Button>
        <Button title="Со стороны агрегатов, как программа ставит сама" disabled={isAuto} onClick={onAuto}>
          Авто
        </Button>
      </div>
    </FieldSection>
  );
}

export interface LabelControlsProps {
  names: readonly SceneLabel[];
  labels: LabelEdits;
  onLabels: (change: (now: LabelEdits) => LabelEdits) => void;
}

export function LabelControls({ names, labels, onLabels }: LabelControlsProps) {
  if (names.length === 0) return null;
  const patch = (id: string, { hide, off }: LabelEdits[string]) =>
    onLabels((now) => ({ ...now, [id]: { ...(hide && { hide }), ...(off && { off }) } }));
  const isChanged = Object.values(labels).some(({ hide, off }) => hide || off);
  return (
    <FieldSection title="Подписи помещений">
      <ul className={styles.labels}>
        {names.map(({ id, title }) => {
          const { hide, off } = labels[id] ?? {};
          return (
            <li key={id}>
              <CheckBox
                label={title}
                checked={!hide}
                onChange={(shown) => patch(id, { ...(!shown && { hide: true }), ...(off && { off }) })}
              />
              {off && (
                <LinkButton aria-label={`${title}: на место`} onClick={() => patch(id, hide ? { hide } : {})}>
                  на место
                </LinkButton>
              )}
            </li>
          );
        })}
      </ul>
      {isChanged && <LinkButton onClick={() => onLabels(() => ({}))}>все подписи как были</LinkButton>}
    </FieldSection>
  );
}

export function ViewHint() {
  return (
    <Note>
      Левая кнопка — повернуть, колесо — приблизить, правая или средняя кнопка (или Shift) — сдвинуть, двойной
      щелчок — вписать. Подпись тяните мышью, правый щелчок по подписи — скрыть.
    </Note>
  );
}

/*
 * Holds the draft of one proposal view, a camera and the label edits, while the engineer works on
 * it. The stage and the side controls both get the draft from here and change it through changeCam
 * and changeLabels, so picture and controls show the same state. One renderer, made here, serves
 * the stage and the assistant's choice; while `drawn` is set, the stage counts as busy and leaves
 * the renderer alone. The draft goes out through onSave.
 */
import { useRef, useState } from 'react';
import { normCam, view3dSetting } from '../../../core/proposal/view3d.ts';
import type { KpView3d, ViewCamera } from '../../../core/records.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { PendingAttachment } from '../../assistant/draft.ts';
import { ask } from '../../kit/ask.tsx';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { Dialog } from '../../kit/Dialog.tsx';
import type { SceneRendererOptions } from '../../scene/lit/SceneRenderer.ts';
import { autoCamera } from '../../scene/lit/sceneCamera.ts';
import { useSceneRenderer } from '../../scene/lit/useSceneRenderer.ts';
import { COVER_PICTURE } from '../coverPicture.ts';
import { AssistantsChoice } from './AssistantsChoice.tsx';
import type { LabelEdits } from './labelEdits.ts';
import { CameraControls, LabelControls, ViewHint } from './View3dControls.tsx';
import styles from './View3dDialog.module.css';
import { View3dStage } from './View3dStage.tsx';

export interface View3dDialogProps {
  scene: SceneDescription;
  /** The view as it is stored. */
  value: KpView3d | undefined;
  onSave: (value: KpView3d | undefined) => void;
  onClose: () => void;
  /** Asks the assistant; only where there is one. */
  onAskAi?: ((text: string, files: readonly PendingAttachment[]) => void) | undefined;
}

const WIDTH = 1400;
/**
 * The height follows the proportions of the cover picture: a cover twice as wide as it is high
 * would give 1400 by 700.
 */
const PICTURE = {
  width: WIDTH,
  height: Math.round((COVER_PICTURE.height * WIDTH) / COVER_PICTURE.width),
};

function asPrinted(): SceneRendererOptions {
  return { ...PICTURE, shadow: 2048 };
}

/** Turns the picture of the first sheet until it shows the object at its best. Nothing is stored before "Сохранить". */
export function View3dDialog({ scene, value, onSave, onClose, onAskAi }: View3dDialogProps) {
  const { canopy } = scene;
  const frame = useRef<HTMLDivElement>(null);
  const { renderer, hasFailed } = useSceneRenderer(frame, scene, PICTURE, asPrinted);
  // A camera stored for the other state of `canopy` is dropped, and the view starts from the
  // automatic one. A value without `canopy` counts as fitting. The label edits below are kept in
  // both cases.
  const [cam, setCam] = useState(() => ((value?.canopy ?? canopy) === canopy ? value?.cam : undefined));
  const [labels, setLabels] = useState<LabelEdits>(value?.labels ?? {});
  // Set by the first change and never taken back, so closing asks even if the changes cancel each
  // other out.
  const [isTouched, setTouched] = useState(false);
  const [drawn, setDrawn] = useState<string>();
  // An undefined `cam` means the automatic camera, not a missing one; `shown` is what gets drawn
  // and what the controls display.
  const shown = cam ?? autoCamera(scene);

  const changeCam = (change: (now: ViewCamera) => ViewCamera) => {
    setTouched(true);
    // The first change starts from the automatic camera on screen. Later ones build on the newest
    // state, so two changes before the next drawing add up instead of the second replacing the
    // first.
    setCam((now) => normCam(change(now ?? shown)));
  };
  const changeLabels = (change: (now: LabelEdits) => LabelEdits) => {
    setTouched(true);
    setLabels(change);
  };
  const close = async () => {
    // Only this way of closing asks; the cancel button calls onClose directly.
    if (!isTouched || (await ask('Закрыть без сохранения ракурса?', { ok: 'Закрыть' }))) onClose();
  };

  return (
    <Dialog
      title="Ракурс общего вида для КП"
      name="Ракурс 3D для КП"
      width="1200px"
      onClose={close}
      footer={
        <>
          <LinkButton className={styles.reset} disabled={!value} onClick={() => onSave(undefined)}>
            Вернуть всё автоматическое
          </LinkButton>
          <Button onClick={onClose}>Отмена</Button>
          <Button
            look="main"
            disabled={!renderer || hasFailed}
            onClick={() => onSave(view3dSetting({ ...(cam && { cam }), canopy, by: 'engineer', labels }))}
          >
            Сохранить для КП
          </Button>
        </>
      }
    >
      <p className={styles.about}>
        Как здесь, так картинка встанет на первый лист КП во всех стилях, краткого и развёрнутого.
      </p>
      <div className={styles.columns}>
        <div>
          <div className={styles.stage}>
            {hasFailed ? (
              <p>Объёмная картинка не рисуется: в браузере выключен WebGL.</p>
            ) : (
              <View3dStage
                frame={frame}
                renderer={renderer}
                cam={shown}
                onCam={changeCam}
                labels={labels}
                onLabels={changeLabels}
                isBusy={drawn !== undefined}
              />
            )}
            {drawn !== undefined && <output>{drawn}</output>}
          </div>
          <ViewHint />
          {onAskAi && (
            <AssistantsChoice
              renderer={hasFailed ? undefined : renderer}
              scene={scene}
              labels={labels}
              onProgress={setDrawn}
              onAsk={(text, files) => {
                // Stores the label edits of the draft with the camera from `value`, not the one
                // turned here: the assistant is to choose the camera, and the same labels went to
                // AssistantsChoice. Saving comes before asking, so the question follows the stored
                // names.
                onSave(view3dSetting({ ...value, labels }));
                onAskAi(text, files);
              }}
            />
          )}
        </div>
        <div className={styles.side}>
          <CameraControls
            cam={shown}
            isAuto={!cam}
            onCam={changeCam}
            onAuto={() => {
              setTouched(true);
              // Clears the camera alone; hidden and moved names stay. Saving then leaves `cam` out
              // of the setting altogether.
              setCam(undefined);
            }}
          />
          <LabelControls names={scene.labels} labels={labels} onLabels={changeLabels} />
        </div>
      </div>
    </Dialog>
  );
}

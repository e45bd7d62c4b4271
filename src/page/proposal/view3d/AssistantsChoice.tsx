import { useEffect, useRef } from 'react';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { PendingAttachment } from '../../assistant/draft.ts';
import { Button } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import type { SceneRenderer } from '../../scene/lit/SceneRenderer.ts';
import { autoCamera } from '../../scene/lit/sceneCamera.ts';
import { useAiSource } from '../../settings/assistant/aiSwitches.ts';
import { candidatePictures } from './candidatePictures.ts';
import { candidateViews, view3dPrompt } from './candidateViews.ts';
import type { LabelEdits } from './labelEdits.ts';
import styles from './View3dDialog.module.css';

export interface AssistantsChoiceProps {
  renderer: SceneRenderer | undefined;
  scene: SceneDescription;
  labels: LabelEdits;
  /** What is being drawn, in words; nothing at the end. */
  onProgress: (text: string | undefined) => void;
  onAsk: (text: string, files: readonly PendingAttachment[]) => void;
}

const BLIND =
  'Помощник через сервер Кельвора картинки пока не читает: подбор ракурса — со «Своим ИИ» (Настройки → Помощник ИИ). Ракурс можно задать мышью.';

/** Lets the assistant look at the object from all sides. */
export function AssistantsChoice({ renderer, scene, labels, onProgress, onAsk }: AssistantsChoiceProps) {
  const isSeeing = useAiSource() === 'own';
  const drawing = useRef<AbortController>(undefined);
  useEffect(() => () => drawing.current?.abort(), []);

  const choose = async (from: SceneRenderer) => {
    drawing.current = new AbortController();
    const { signal } = drawing.current;
    const views = candidateViews(autoCamera(scene), scene.canopy);
    const tell = (count: number) => onProgress(`Рисую ракурсы для помощника… ${count} из ${views.length}`);
    tell(0);
    try {
      const files = await candidatePictures(from, views, labels, { signal, onDrawn: tell });
      if (!signal.aborted) onAsk(view3dPrompt(views, scene.canopy), files);
    } finally {
      onProgress(undefined);
    }
  };

  return (
    <FieldSection title="С помощником">
      <Button
        className={styles.choose}
        icon="spark"
        disabled={!renderer || !isSeeing}
        title={isSeeing ? undefined : BLIND}
        onClick={() => renderer && choose(renderer)}
      >
        Подобрать с помощником
      </Button>
      <Note>Помощник посмотрит 9 ракурсов и поставит лучший. Подписи, поправленные здесь, сохранятся.</Note>
    </FieldSection>
  );
}

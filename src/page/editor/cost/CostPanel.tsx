import { useDeferredValue } from 'react';
import { ObjectImage } from '../../scene/lit/ObjectImage.tsx';
import type { EditorProps } from '../editor.ts';
import { ProjectProperties } from '../object/ProjectProperties.tsx';
import styles from './CostPanel.module.css';

/** The object as the customer will see it first, and its properties. */
export function CostPanel({ editor }: EditorProps) {
  const { rooms, project } = editor;
  // What is typed is priced first.
  const chambers = useDeferredValue(rooms);
  return (
    <>
      <div className={styles.picture}>
        <ObjectImage
          chambers={chambers}
          build={project.build}
          view3d={project.cost?.kp?.view3d}
          width={1200}
          height={760}
          alt="Общий вид склада, как в КП"
        />
      </div>
      <ProjectProperties editor={editor} />
    </>
  );
}
